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
    readonly World _world = new("Test") { OnError = (_, error) => throw error };
    readonly Entity _template;

    public PlayerTests()
    {
        _world.AddSystems([
            typeof(InitializationRequestIdentitySystem),
            typeof(PlayerCreationSystem),
            typeof(TeamManagementSystem),
        ]);
        _world.Create(new NetworkTime());
        _world.AddBuffer<PlayerNameElement>(_world.Create()).Add(new PlayerNameElement { Value = "Fallback" });
        _template = Template<Identity>();
        _world.Add<Name>(_template);
        _world.Add<Skin>(_template);
        _world.Add<ReadyToPlay>(_template);
        _world.Add<Joined>(_template);
        _world.Add<TeamLink>(_template);
        _world.Add<OwnedLocally>(_template);
        var team = Template<Identity>();
        _world.AddBuffer<TeamMember>(team);
        _world.Create(new TeamTemplateHolder { TeamTemplate = team });
    }

    public void Dispose() => _world.Dispose();

    Entity Template<T>()
        where T : struct, IComponent
    {
        var entity = _world.Create(new T());
        _world.Add<Template>(entity);
        return entity;
    }

    void Ask<T>(long id, string? name = null)
        where T : struct, IComponent
    {
        var request = _world.Create(new CreatePlayer { PlayerTemplate = _template, PlayerId = id });
        _world.Add<T>(request);
        if (name != null)
            _world.Add(request, new PlayerInfo { Name = name });
    }

    string[] Names()
    {
        var names = new List<string>();
        foreach (var row in _world.Query<Name, MetaPlayerId>())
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
        _world.Update();
        Assert.Equal(["-1 Fallback (bot)", "5 Last"], Names());
        Assert.Equal(1, _world.Query<CreateCharacterForPlayersWithoutThem>().Count);

        // Each is a team of its own, and the same id finds the same player again.
        var teams = new HashSet<Entity>();
        foreach (var row in _world.Query<MetaPlayerId, TeamLink>())
        {
            Assert.True(teams.Add(row.Get<TeamLink>().Team));
            Assert.Equal(row.Entity, _world.Buffer<TeamMember>(row.Get<TeamLink>().Team)[0].Player);
        }
        Ask<BotPrototype>(5, "Other");
        _world.Update();
        Assert.Equal(["-1 Fallback (bot)", "5 Last (bot)"], Names());
        Assert.True(_world.Query<CreatePlayer>().IsEmpty);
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
