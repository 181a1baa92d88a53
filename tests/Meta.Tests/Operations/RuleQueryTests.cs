using System.Reflection;
using Kestro.Mediator;
using Newtonsoft.Json;
using Pexa.Meta.Operations;
using Pexa.Meta.Platform.Ab;

namespace Pexa.Meta.Tests;

public class RuleQueryTests
{
    /// <summary>Finds a rule that is misspelt, and an argument whose members are not named as the script reads
    /// them.</summary>
    [Fact]
    public void Every_query_that_a_rule_answers_gets_a_whole_answer_from_the_shipped_scripts()
    {
        using var session = new Session();
        using var errors = new LoggedErrors();
        var faults = new List<string>();
        var queries = typeof(JsProgress)
            .Assembly.GetExportedTypes()
            .Where(AsksRules)
            .Select(handler => handler.BaseType!.GenericTypeArguments[0])
            .ToList();
        Assert.Contains(typeof(ShopQuery.GetShop), queries);

        foreach (var query in queries)
        {
            var constructor = query.GetConstructors()[0];
            var request = constructor.Invoke([
                .. constructor.GetParameters().Select(parameter => Sample(session, query, parameter)),
            ]);
            try
            {
                var answer = JsonConvert.SerializeObject((object?)session.Ask((dynamic)request));
                if (answer == "-1" || answer.Contains("undefined") || answer.Contains("NaN"))
                    faults.Add($"{query.Name}: {answer}");
            }
            catch (Exception error)
            {
                faults.Add($"{query.Name}: {error.Message}");
            }
        }

        Assert.True(faults.Count == 0, string.Join('\n', faults));
        Assert.Empty(errors.Lines);
    }

    [Fact]
    public void A_player_in_an_experiment_gets_its_scripts_in_place_of_the_common_ones()
    {
        using var content = new EditedContent();
        var variant = content.Folder.PathOf("config/scripts/ab/dear/data/pass.js");
        Directory.CreateDirectory(Path.GetDirectoryName(variant)!);
        File.WriteAllText(
            variant,
            content.Folder.ReadText("config/scripts/data/pass.js") + "\nPass.rubiesPerLevel = 777;"
        );
        using var session = new Session(content: content.Folder);
        long Price() => session.Ask(new FandraPassQuery.GetFandraPassLevelsCost(1))[0].Amount;
        Assert.NotEqual(777, Price());

        session.StopServers();
        session.Get<IAbTagStorage>().AbTag = "dear";
        session.Start();

        Assert.Equal(
            777,
            session
                .Ask(new FandraPassQuery.GetFandraPassLevelsCost(session.Player.FandraPassSeason.Level + 1))[0]
                .Amount
        );
    }

    [Fact]
    public void The_links_to_store_and_feedback_lead_to_the_chosen_server()
    {
        using var session = new Session();
        var store = new Uri(session.Ask(new StoreURLsQuery.GetURL()));
        var feedback = new Uri(session.Ask(new LeaveFeedbackQuery.GetURL("Thai", "English")));

        Assert.Equal("/store", store.AbsolutePath);
        Assert.Equal("/feedback", feedback.AbsolutePath);
        Assert.All([store, feedback], link => Assert.Equal(session.Servers.Balancer.Port, link.Port));
    }

    static bool AsksRules(Type handler)
    {
        if (handler is not { IsAbstract: false, BaseType.IsGenericType: true })
            return false;
        var kind = handler.BaseType.GetGenericTypeDefinition();
        var takesExecutor = handler
            .GetConstructors()
            .SelectMany(constructor => constructor.GetParameters())
            .Any(parameter => parameter.ParameterType == typeof(Pexa.Platform.Js.IJsExecutor));
        return kind == typeof(JsQueryHandler<,>) || kind == typeof(QueryHandler<,>) && takesExecutor;
    }

    static object? Sample(Session session, Type query, ParameterInfo parameter)
    {
        var type = Nullable.GetUnderlyingType(parameter.ParameterType) ?? parameter.ParameterType;
        var name = query.FullName!;
        if (type == typeof(int))
            return name.Contains("QuestsQuery") ? 101
                : name.Contains("Promo") ? 9001
                : name.Contains("Pickup") ? 10
                : 1;
        if (type == typeof(string))
            return name.Contains("Price") ? "$1.99" : "blitz";
        if (type.IsEnum)
            return Enum.ToObject(type, Enum.IsDefined(type, 2) ? 2 : 0);
        object[] others =
        [
            2f,
            true,
            new[] { 1, 2 },
            new Dictionary<int, int> { [1] = 10 },
            new pexaDTO.Loot
            {
                Cards =
                {
                    new pexaDTO.HeroCard { HeroId = 2, Count = 3 },
                },
            },
            session.Player,
            session.Player.Shop.Promos,
            session.Ask(new HeroQuery.GetHeroUnitById(1)),
        ];
        return others.FirstOrDefault(type.IsInstanceOfType)
            ?? throw new NotSupportedException($"Add a sample of {type} for {query.Name}.");
    }
}
