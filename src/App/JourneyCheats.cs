using System.Globalization;
using Engine.Injection;
using Engine.UI.Journeys;
using Kestro.Mediator;
using Pexa.Meta.Operations;
using Pexa.Meta.PresentationModels;
using Pexa.Meta.State;
using Pexa.Platform.Js;

namespace Pexa.App;

/// <summary>Lines of a journey that give the player what would take many matches to earn. The server obeys them only
/// for a tester.</summary>
static class JourneyCheats
{
    /// <summary>Gives loot, written as "gold 250 pass 300 cards:2 10 emoji 5".</summary>
    /// <param name="asOrder">If true, the loot waits to be claimed in the rewards window.</param>
    public static void Grant(Container services, JourneyLine line, bool asOrder)
    {
        var loot = new pexaDTO.Loot();
        for (var i = 0; i < line.Count; i += 2)
            if (!TryAdd(loot, line[i].Split(':'), (int)line.Number(i + 1)))
                throw line.Error(
                    "It knows gold, ruby, currency:ID, style, pass, token-points, cards:HERO, shards:HERO and the kinds of item, each with a number."
                );
        services.Get<IMediator>().Dispatch(new CheatCommand.CheatLootCommand(loot, asOrder, default)).Subscribe();
    }

    /// <summary>Lets the server book a match as won, with its reward and the progress of quests.</summary>
    public static void WinMatch(Container services)
    {
        var hero = services.Get<PlayerState>().State.Formations.ActiveHeroId;
        var win = new CheatCommand.CheatFinishBattle(hero, pexaDTO.PlayerBattleStatus.Won, Round: 3);
        services.Get<IMediator>().Dispatch(win).Subscribe();
    }

    /// <summary>Changes a setting of the stand-ins, written as "AdsFailToShow true". It also holds for later
    /// starts.</summary>
    public static void SetStandIn(Container services, JourneyLine line)
    {
        var settings = services.Get<StandInSettings>();
        var setting =
            typeof(StandInSettings).GetProperty(line[0]) ?? throw line.Error("The stand-ins have no such setting.");
        setting.SetValue(settings, Convert.ChangeType(line[1], setting.PropertyType, CultureInfo.InvariantCulture));
        settings.Save();
    }

    /// <summary>Changes a rule script, such as "Lobby.rateUs.show = true". The change holds until the game is started
    /// again, and the server doesn't know of it.</summary>
    public static void ChangeRule(Container services, JourneyLine line) =>
        ((JSExecutor)services.Get<IJsExecutor>()).Execute(string.Join(' ', line.Arguments));

    /// <summary>Offers a promotion to the player, without an end.</summary>
    public static void AddPromo(Container services, int id) =>
        services
            .Get<IMediator>()
            .Dispatch(new CheatCommand.CheatPromoOffer(id, Lifetime: 0, Versus: false, Reset: false))
            .Subscribe();

    /// <summary>Finishes the "daily" quests, or the tasks of the current chapter of the "story", so that they can be
    /// claimed.</summary>
    public static void FinishQuests(Container services, JourneyLine line)
    {
        var player = services.Get<PlayerState>().State;
        var mediator = services.Get<IMediator>();
        var chapter = new StoryQuery.GetStoryChapterQuests(player.PlayerProgress.Story.Level);
        var ids = line[0] switch
        {
            "daily" => player.QuestData.GetQuests(QuestType.DAILY_QUEST).Select(quest => quest.Id),
            "story" => mediator.Dispatch(chapter).Select(task => task.Id),
            _ => throw line.Error("It knows daily and story."),
        };
        foreach (var id in ids)
            mediator.Dispatch(new CheatCommand.AddQuestProgress(id, int.MaxValue)).Subscribe();
    }

    static bool TryAdd(pexaDTO.Loot loot, string[] what, int amount)
    {
        switch (what)
        {
            case ["gold" or "ruby"]:
                loot.Currencies.Add(new pexaDTO.Currency { Type = what[0] == "gold" ? 1 : 2, Amount = amount });
                return true;
            case ["currency", var text] when int.TryParse(text, out var type):
                loot.Currencies.Add(new pexaDTO.Currency { Type = type, Amount = amount });
                return true;
            case ["style" or "pass"]:
                var track = what[0] == "style" ? RoadmapType.RM_STYLE : RoadmapType.RM_FANDRA_PASS;
                loot.Points.Add(new pexaDTO.RoadmapPoints { Type = (int)track, Amount = amount });
                return true;
            case ["token-points"]:
                loot.PrestigeTokenPoints += amount;
                return true;
            case ["cards", var text] when int.TryParse(text, out var hero):
                loot.Cards.Add(new pexaDTO.HeroCard { HeroId = hero, Count = amount });
                return true;
            case ["shards", var text] when int.TryParse(text, out var hero):
                loot.Shards.Add(new pexaDTO.HeroShard { HeroId = hero, Count = amount });
                return true;
            case [var text] when Enum.TryParse(text, ignoreCase: true, out pexaDTO.CustomizationType kind):
                loot.Customizations.Add(new pexaDTO.Customization { Type = (int)kind, Ids = { amount } });
                return true;
            default:
                return false;
        }
    }
}
