using Engine.Entities;
using Engine.Netcode;
using Pexa.Common.Bot;
using Pexa.Common.Character;
using Pexa.Common.GameFlow;
using Pexa.Common.Player;
using Pexa.Common.Player.Systems;
using Pexa.Common.Requests;
using Pexa.Common.Requests.Systems;
using Pexa.Common.Team;
using Pexa.Common.Team.Systems;

namespace Pexa.Tests;

public sealed class PlayerTests : IDisposable
{
    readonly World world = new("Test") { OnError = (_, error) => throw error };
    readonly Entity template;

    public PlayerTests()
    {
        world.AddSystems([
            typeof(InitializationRequestIdentitySystem),
            typeof(PlayerCreationSystem),
            typeof(TeamManagementSystem),
        ]);
        world.Create(new NetworkTime());
        world.AddBuffer<PlayerNameElement>(world.Create()).Add(new PlayerNameElement { Value = "Fallback" });
        template = Template<Identity>();
        world.Add<Name>(template);
        world.Add<Skin>(template);
        world.Add<ReadyToPlay>(template);
        world.Add<Joined>(template);
        world.Add<TeamLink>(template);
        world.Add<OwnedLocally>(template);
        var team = Template<Identity>();
        world.AddBuffer<TeamMember>(team);
        world.Create(new TeamTemplateHolder { TeamTemplate = team });
    }

    public void Dispose() => world.Dispose();

    Entity Template<T>()
        where T : struct, IComponent
    {
        var entity = world.Create(new T());
        world.Add<Template>(entity);
        return entity;
    }

    void Ask<T>(long id, string? name = null)
        where T : struct, IComponent
    {
        var request = world.Create(new CreatePlayer { PlayerTemplate = template, PlayerId = id });
        world.Add<T>(request);
        if (name != null)
            world.Add(request, new PlayerInfo { Name = name });
    }

    string[] Names()
    {
        var names = new List<string>();
        foreach (var row in world.Query<Name, MetaPlayerId>())
            names.Add(
                $"{row.Get<MetaPlayerId>().PlayerId} {row.Get<Name>().Value}{(row.Has<BotTag>() ? " (bot)" : "")}"
            );
        return [.. names.Order()];
    }

    [Fact]
    public void One_player_an_id_and_humans_before_bots()
    {
        Ask<HumanPrototype>(5, "First");
        Ask<BotPrototype>(5, "Bot");
        Ask<HumanPrototype>(5, "Last");
        Ask<BotPrototype>(-1);
        world.Update();
        Assert.Equal(["-1 Fallback (bot)", "5 Last"], Names());
        Assert.Equal(1, world.Query<CreateCharacterForPlayersWithoutThem>().Count);

        // Each is a team of its own, and the same id finds the same player again.
        var teams = new HashSet<Entity>();
        foreach (var row in world.Query<MetaPlayerId, TeamLink>())
        {
            Assert.True(teams.Add(row.Get<TeamLink>().Team));
            Assert.Equal(row.Entity, world.Buffer<TeamMember>(row.Get<TeamLink>().Team)[0].Player);
        }
        Ask<BotPrototype>(5, "Other");
        world.Update();
        Assert.Equal(["-1 Fallback (bot)", "5 Last (bot)"], Names());
        Assert.True(world.Query<CreatePlayer>().IsEmpty);
    }

    [Fact]
    public void Fights_are_counted_by_what_they_were_fought_with()
    {
        var stats = new PlayerStats { PlayerId = 7, IsWinner = true };
        stats.IncrementKills(3, isMelee: true, isHand: false, isEnvironmentKill: true, isFlyAttack: true);
        stats.IncrementKills(0, isMelee: false, isHand: true, isEnvironmentKill: false, isFlyAttack: false);
        stats.IncrementMultiKills(new NetworkTick(9), 3, isMelee: true, isHand: false);
        stats.IncrementMultiKills(new NetworkTick(9), 3, isMelee: true, isHand: false);
        Assert.Equal(
            (2, 1, 1, 1, 1),
            (
                stats.BaseFightCounters.Kills,
                stats.MeleePickupFightCounters.Kills,
                stats.EnvironmentFightCounters.Kills,
                stats.FlyAttacksFightCounters.Kills,
                stats.HandFightCounters.Kills
            )
        );
        Assert.Equal([new(3, 1)], stats.KillsByPickup!);
        Assert.Equal([new(3, 1)], stats.MultiKillsByPickup!);
        stats.Reset();
        Assert.Equal(
            (7, true, 0, 0),
            (stats.PlayerId, stats.IsWinner, stats.BaseFightCounters.Kills, stats.KillsByPickup!.Count)
        );
    }
}
