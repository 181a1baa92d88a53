using System.Numerics;
using Engine.Character;
using Engine.Content;
using Engine.Entities;
using Engine.Hosting;
using Engine.Netcode;
using Engine.Scenes;
using Engine.Transforms;
using Pexa.Common.Bot;
using Pexa.Common.Character;
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.Enums;
using Pexa.Common.GameFlow;
using Pexa.Common.GameFlow.PrepareGameBarrier;
using Pexa.Common.Gameplay.Collectables;
using Pexa.Common.GameRule.Components;
using Pexa.Common.GameRule.Race;
using Pexa.Common.LevelManagement;
using Pexa.Common.Match;
using Pexa.Common.Player;
using Pexa.Common.Score;
using Pexa.Common.Triggers;
using Pexa.Generated;
using Pexa.Local;

namespace Pexa.Tests;

/// <summary>Plays a whole match without a window. The test decides who wins: it sends players through the gates, or
/// gives them points.</summary>
public sealed class SoloMatch : IDisposable
{
    static readonly MatchContent Content = new(ContentFolder.Find());

    readonly GameHost _host = new() { Strict = true };
    LocalMatch _match = null!;

    void Start(string level)
    {
        Log.Quiet = true;
        _match = new LocalMatch(Content, level, 7);
        _match.World.OnError = (system, error) =>
            throw new InvalidOperationException($"{system.GetType().Name}: {error}", error);
        _host.Add(_match.World);
    }

    /// <summary>Starts a round in which no bot acts, and returns one of them and the human.</summary>
    (Entity Bot, Entity Human) StartWithIdleBots(string level)
    {
        Start(level);
        PlayUntil(GameFlowState.Play);
        _match.World.Query<BotsEnabled>().DestroyAll();
        _host.RunFrames(5);
        return (
            _match.Standings().First(player => player.IsBot).Player,
            _match.Standings().Single(player => !player.IsBot).Player
        );
    }

    public void Dispose() => _host.Dispose();

    [Fact]
    public void Two_stages_lead_to_one_winner()
    {
        Start("Grand Tumble");
        var states = new List<string>();
        var last = (GameFlowState)(-1);
        for (var second = 0; second < 300 && !_match.IsOver; second++)
        for (var tick = 0; tick < 60; tick++)
        {
            _host.RunFrame(1 / 60f);
            if (_match.Flow is not { } flow || flow.CurrentState == last)
                continue;
            last = flow.CurrentState;
            states.Add($"{flow.Round}.{flow.CurrentStage} {last}");
            if (last != GameFlowState.Play)
                continue;
            _host.RunFrames(5);
            Assert.Equal(
                flow.CurrentStage == 0 ? (true, 12) : (false, 6),
                (_match.World.HasSingleton<RaceCheckpointParent>(), _match.World.Query<CharacterTag>().Count)
            );
            if (flow.CurrentStage == 0)
                Finish(6);
            else
                _match.World.Create(new AddScoreRequest { Player = _match.Standings()[0].Player, Score = 50 });
        }
        Assert.Equal(
            [
                "1.0 Prepare",
                "1.0 Ready",
                "1.0 Play",
                "1.0 RoundIsOver",
                "2.1 Startup",
                "2.1 Prepare",
                "2.1 Ready",
                "2.1 Play",
                "2.1 RoundIsOver",
                "2.1 GameIsOver",
            ],
            states
        );
        Assert.Single(_match.Standings(), player => player.HasWon);
        Assert.Equal(11, _match.Standings().Count(player => player.IsOut));
    }

    [Fact]
    public void When_time_is_up_the_top_of_the_board_goes_on()
    {
        Start("coin-garden");
        PlayUntil(GameFlowState.Play);
        _match.World.Singleton<GameFlowSettings>().PlayTime = 3;
        _host.RunFrames(5); // before bots reach a coin
        var coin = _match.World.Query<CollectablesDispenserState>().First;
        var human = _match.Standings().Single(player => !player.IsBot).Player;
        _match.World.Get<LocalTransform>(_match.World.Get<CharacterLink>(human).CharacterEntity).Position = _match
            .World.Get<LocalTransform>(coin)
            .Position;
        _host.RunFrames(3);
        Assert.Equal((human, 2), (_match.Standings()[0].Player, _match.Standings()[0].Score)); // the last seconds count double
        var bots = _match.Standings().Where(player => player.IsBot).Select(player => player.Player).ToArray();
        foreach (var (rank, bot) in bots.Index())
            _match.World.Create(new AddScoreRequest { Player = bot, Score = 300 - rank * 20 }); // more than coins can change
        PlayUntil(GameFlowState.RoundIsOver);
        Assert.Equal(bots.Take(6), _match.Standings().Where(player => player.HasWon).Select(player => player.Player));
    }

    [Theory]
    [InlineData("toybox")]
    [InlineData("coin-garden")]
    public void A_match_in_which_nobody_scores_has_no_winner(string level)
    {
        Start(level);
        PlayUntil(GameFlowState.Play);
        _match.World.Query<BotsEnabled>().DestroyAll();
        _match.World.Singleton<GameFlowSettings>().PlayTime = 0.5f;
        PlayUntil(GameFlowState.GameIsOver);
        Assert.Equal((true, 0), (_match.Flow?.LastStage, _match.Standings().Count(player => player.HasWon)));
    }

    [Fact]
    public void Who_is_through_first_need_not_watch_bots_for_long()
    {
        Start("toybox");
        PlayUntil(GameFlowState.Play);
        _host.RunFrames(60 * 60);
        var human = _match.Standings().Single(p => !p.IsBot).Player;
        var enough = _match.World.Singleton<WinScoreInfo>().Score;
        _match.World.Create(new AddScoreRequest { Player = human, Score = enough });
        _host.RunFrames(15 * 60);
        Assert.Equal(
            (true, 6),
            (_match.State >= GameFlowState.RoundIsOver, _match.Standings().Count(p => p.HasPassed))
        );
    }

    /// <summary>Whoever has not enough points by then is thrown out, though places are free.</summary>
    [Theory]
    [InlineData("toybox")]
    [InlineData("tilt")]
    [InlineData("cushion-court")]
    public void A_fight_fills_its_places_before_time_is_up(string level)
    {
        Start(level);
        while (_match.State < GameFlowState.RoundIsOver)
            _host.RunFrames(60);
        Assert.Equal(6, _match.Standings().Count(player => player.HasPassed));
    }

    [Fact]
    public void Heroes_who_die_in_the_same_tick_come_back_apart()
    {
        Start("toybox");
        PlayUntil(GameFlowState.Play);
        var world = _match.World;
        world.Query<BotsEnabled>().DestroyAll();
        _host.RunFrames(5);
        Entity[] heroes =
        [
            .. _match.Standings().Take(3).Select(player => world.Get<CharacterLink>(player.Player).CharacterEntity),
        ];
        foreach (var hero in heroes)
            world.Get<Health>(hero).Hp = 0;

        for (var tick = 0; tick < 300 && heroes.Any(hero => world.Get<Health>(hero).IsDead); tick++)
            _host.RunFrame(1 / 60f);
        var places = heroes.Select(hero => world.Get<LocalTransform>(hero).Position).ToArray();
        for (var i = 0; i < places.Length; i++)
            Assert.InRange(Vector3.Distance(places[i], places[(i + 1) % places.Length]), 2, 100);
    }

    [Fact]
    public void A_hazard_earns_its_striker_what_the_level_says_for_a_kill()
    {
        var (bot, human) = StartWithIdleBots("toybox");
        var world = _match.World;
        var pit = Entity.Null;
        foreach (var row in world.Query<SpecialObject, HitmarkSource, LocalTransform>())
            if (row.Get<SpecialObject>().Type == SpecialObjectType.RedObject)
                pit = row.Entity;
        world.Get<HitmarkSource>(pit).LastHitPlayer = bot;

        var hero = world.Get<CharacterLink>(human).CharacterEntity;
        Content.Enums.TryGetValue(typeof(ItemType), "Fish", out var lastHitWith);
        world.Get<HitReactionComponent>(hero).ItemType = new ItemType(lastHitWith);
        world.Get<LocalTransform>(hero).Position = world.Get<LocalTransform>(pit).Position;
        _host.RunFrames(5);

        Assert.Equal(5, _match.Standings().Single(player => player.Player == bot).Score);
        Assert.Equal(lastHitWith, world.Get<HitReactionComponent>(hero).ItemType.EnumValue);
    }

    [Theory]
    [InlineData("toybox", "Launch", 1)]
    [InlineData("toybox", "MegaKnock", 4)]
    [InlineData("cushion-court", "MegaKnock", 4)]
    public void A_great_blow_earns_more_than_a_kick(string level, string reaction, int points)
    {
        var (striker, human) = StartWithIdleBots(level);
        var world = _match.World;
        var hero = world.Get<CharacterLink>(human).CharacterEntity;
        var source = world.Get<CharacterLink>(striker).CharacterEntity;
        Content.Enums.TryGetValue(typeof(HitReactionType), reaction, out var type);
        var next = world.Singleton<NetworkTime>().ServerTick.Add(1);
        world.Set(
            hero,
            new HitmarkHolder
            {
                Player = striker,
                Character = source,
                HitTick = next,
            }
        );
        world.Set(
            hero,
            new HitReactionComponent
            {
                HitReactionBeginTick = next,
                HitReactionType = new(type),
                ActualSource = source,
                HitDirection = Vector3.UnitZ,
            }
        );
        _host.RunFrames(5);

        Assert.Equal(points, _match.Standings().Single(player => player.Player == striker).Score);
    }

    [Fact]
    public void A_map_that_is_asked_for_again_stays_and_counts()
    {
        Start("toybox");
        PlayUntil(GameFlowState.Prepare);
        ref var level = ref _match.World.Singleton<LoadLevelSystemData>();
        var scene = level.SceneEntity;
        level.SceneToLoadGuid = level.LoadedSceneHash;
        _match.World.Query<LevelMapLoaded>().DestroyAll();
        _host.RunFrame(1 / 60f);

        var now = _match.World.Singleton<LoadLevelSystemData>();
        Assert.Equal((scene, true, default), (now.SceneEntity, now.Loaded, now.SceneToLoadGuid));
        Assert.True(_match.World.HasSingleton<LevelMapLoaded>());
    }

    void PlayUntil(GameFlowState state)
    {
        for (var tick = 0; _match.State != state; tick++)
        {
            Assert.True(tick < 2000, $"still {_match.State}");
            _host.RunFrame(1 / 60f);
        }
    }

    [Fact]
    public void Who_has_run_along_the_barrier_stays_there_when_frames_are_slow_too()
    {
        Start("first-steps");
        PlayUntil(GameFlowState.Ready);
        var human = _match.Standings().Single(player => !player.IsBot).Player;
        Position().X *= -2;
        _host.RunFrames(30);
        var before = Position();

        for (var frame = 0; _match.State != GameFlowState.Play; frame++)
        {
            Assert.True(frame < 200);
            _host.RunFrame(0.1f);
        }
        _host.RunFrame(0.1f);

        Assert.InRange(Vector3.Distance(before, Position()), 0, 0.1);

        ref Vector3 Position() =>
            ref _match.World.Get<LocalTransform>(_match.World.Get<CharacterLink>(human).CharacterEntity).Position;
    }

    [Fact]
    public void Who_falls_out_of_the_level_comes_back_at_the_last_gate()
    {
        Start("first-steps");
        PlayUntil(GameFlowState.Play);
        _host.RunFrames(5);
        Assert.True(_match.World.Query<PrepareGameBarrierState>().IsEmpty, "the barrier is still there");
        var human = _match
            .World.Get<CharacterLink>(_match.Standings().Single(player => !player.IsBot).Player)
            .CharacterEntity;
        foreach (
            var gate in _match
                .World.Singleton<RaceCheckpointParent>()
                .Data.EntityToIndex.OrderBy(gate => gate.Value)
                .Take(3)
        )
        {
            _match.World.Get<LocalTransform>(human).Position =
                _match.World.Get<LocalTransform>(Trigger(gate.Key)).Position + Vector3.UnitY;
            _host.RunFrames(2);
        }
        var last = _match.World.Get<LocalTransform>(human).Position;
        _match.World.Get<LocalTransform>(human).Position = new Vector3(0, -50, 0);
        _host.RunFrames(10);
        Assert.True(_match.World.Get<Health>(human).IsDead);
        _host.RunFrames(90);
        Assert.False(_match.World.Get<Health>(human).IsDead);
        Assert.InRange(Vector3.Distance(last, _match.World.Get<LocalTransform>(human).Position), 0, 4);
    }

    [Fact]
    public void Who_dies_on_a_turning_platform_comes_back_standing()
    {
        Start("tilt");
        PlayUntil(GameFlowState.Play);
        _host.RunFrames(5);
        var human = _match
            .World.Get<CharacterLink>(_match.Standings().Single(player => !player.IsBot).Player)
            .CharacterEntity;
        _match.World.Query<BotsEnabled>().DestroyAll();
        _match.World.Get<LocalTransform>(human).Position = new Vector3(2, 0.3f, 0);
        _host.RunFrames(20);
        Assert.False(_match.World.Get<KinematicCharacterBody>(human).ParentEntity.IsNull);
        _match.World.Get<Health>(human).Hp = 0;
        _host.RunFrames(2);
        for (var tick = 0; _match.World.Get<Health>(human).IsDead; tick++)
        {
            Assert.True(tick < 600);
            _host.RunFrame(1 / 60f);
        }
        var position = _match.World.Get<LocalTransform>(human).Position;
        _host.RunFrames(20);
        Assert.InRange(Vector3.Distance(position, _match.World.Get<LocalTransform>(human).Position), 0, 1);
    }

    /// <summary>Lets the first players finish together: the human from gate to gate, the others at once.</summary>
    void Finish(int count)
    {
        var players = _match
            .Standings()
            .OrderBy(player => player.IsBot)
            .Take(count)
            .Select(player => player.Player)
            .ToArray();
        var human = _match.World.Get<CharacterLink>(players[0]).CharacterEntity;
        var race = _match.World.Singleton<RaceCheckpointParent>();
        var gates = race.Data.EntityToIndex.OrderBy(gate => gate.Value).Select(gate => gate.Key).ToArray();
        for (var passed = 0; passed < race.CheckpointCount; passed++)
        {
            Assert.Equal(passed, _match.World.Get<RaceCheckpointReachComponent>(human).Checkpoint);
            _match.World.Get<LocalTransform>(human).Position =
                _match.World.Get<LocalTransform>(Trigger(gates[passed % gates.Length])).Position + Vector3.UnitY;
            if (passed == race.CheckpointCount - 1)
                foreach (var player in players[1..])
                    Reached(player).Checkpoint = race.CheckpointCount;
            _host.RunFrames(2);
        }
        Assert.Equal(race.CheckpointCount, _match.Standings().Single(player => player.Player == players[0]).Score);
    }

    ref RaceCheckpointReachComponent Reached(Entity player) =>
        ref _match.World.Get<RaceCheckpointReachComponent>(_match.World.Get<CharacterLink>(player).CharacterEntity);

    Entity Trigger(FixedString32 name)
    {
        foreach (var row in _match.World.Query<RaceCheckpoint>())
            if (row.Get<RaceCheckpoint>().Name == name)
                return row.Entity;
        throw new InvalidOperationException($"no gate {name}");
    }
}
