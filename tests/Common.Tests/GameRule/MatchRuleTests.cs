/*
 * Checks the rules of a match: score changes, the choice of map and next stage, win conditions,
 * ranking, team races, respawn points and the start barrier. Where a rule works on plain values, a
 * test hands it small arrays or configs and compares the answer. Where a rule reads entities, the
 * test builds its own World with the singletons and buffers the rule looks up, and disposes it at
 * the end. No mutable state is shared, so the tests can run in any order. Only the team race runs
 * systems, one tick at a time.
 */
using System.Numerics;
using Engine.Entities;
using Engine.Netcode;
using Pexa.Common.Character;
using Pexa.Common.GameFlow;
using Pexa.Common.GameFlow.PrepareGameBarrier;
using Pexa.Common.GameFlow.Systems;
using Pexa.Common.GameRule.Race;
using Pexa.Common.GameRule.Race.Systems;
using Pexa.Common.LevelManagement;
using Pexa.Common.LocoStateMachine;
using Pexa.Common.LocoStateMachine.Serialization;
using Pexa.Common.Player;
using Pexa.Common.Requests;
using Pexa.Common.Score;
using Pexa.Common.Spawn;
using Pexa.Common.Spawn.Components;
using Pexa.Common.Team;
using Pexa.Common.WinConditions;
using Pexa.Common.WinConditions.Systems;

namespace Pexa.Tests;

public class MatchRuleTests
{
    /// <summary>
    /// Respawn tick given to the spawner in the strategy test. The RandomPoint row expects the
    /// point this tick leads to, so another value may need another expected name.
    /// </summary>
    const uint RandomTick = 4;

    /// <summary>
    /// The two factors round differently. By time, 3 * 1.5 = 4.5 becomes 5, while by the player's
    /// own factor 3 * 0.5 = 1.5 becomes 1. A penalty skips the time factor, so 9 - 5 leaves 4 even
    /// at time 2, and 2 - 5 stops at 0. A limit of 0 means no limit.
    /// </summary>
    [Theory]
    [InlineData(0, 3, 1.5f, 1, 0, false, 5)] // halves go up
    [InlineData(0, 2, 1.25f, 1, 0, false, 3)]
    [InlineData(0, 1, 0.2f, 1, 0, false, 1)] // points won never come to nothing
    [InlineData(9, -5, 2, 1, 0, false, 4)] // time does not raise penalties
    [InlineData(2, -5, 1, 1, 0, false, 0)]
    [InlineData(0, 3, 1, 0.5f, 0, false, 1)] // a player's own factor cuts
    [InlineData(7, -5, 1, 1, 0, true, null)]
    [InlineData(9, 1, 1, 1, 10, false, null)] // a change that reaches the limit is refused whole
    [InlineData(8, 1, 1, 1, 10, false, 9)]
    public void A_score_changes_by_request_time_and_policy(
        int score,
        int change,
        float byTime,
        float factor,
        int limit,
        bool ignoresPenalty,
        int? expected
    )
    {
        var policy = new ScorePolicy
        {
            Limit = limit,
            Multiplier = factor,
            IgnorePenalty = ignoresPenalty,
        };
        // A null in the row means the change is refused: Change returns false, and its out value
        // must still be the old score, so a caller may store it either way.
        Assert.Equal(expected != null, AddScoreProvider.Change(score, change, byTime, policy, out var changed));
        Assert.Equal(expected ?? score, changed);
    }

    [Fact]
    public void The_scores_of_a_world_grow_with_its_teams()
    {
        using var world = new World("Test");
        // Scores are indexed by team ID, so ID 3 needs a buffer of four entries, and the buffer
        // starts with none.
        var team = world.Create(new Identity { ID = 3 });
        var player = world.Create(new TeamLink { Team = team });
        world.Add(player, ScorePolicy.Default with { IgnorePenalty = true });
        var scores = world.AddBuffer<ScoreStorageComponent>(world.Create());

        // The penalty is ignored by policy, yet the buffer has already grown to four entries by
        // then. Growth therefore doesn't depend on the change being accepted.
        AddScoreProvider.AddScore(world, scores, new AddScoreRequest { Player = player, Score = -1 }, 1);
        Assert.Equal((4, default), (scores.Length, scores.GetScore(world, player)));
        AddScoreProvider.AddScore(world, scores, new AddScoreRequest { Player = player, Score = 2 }, 1);
        Assert.Equal((2, player), (scores[3].score, scores[3].ScoreContributor));
        // Here the request names the team itself instead of a player. The reset afterwards goes
        // through the player, and must clear the whole entry of the team, its contributor
        // included.
        AddScoreProvider.AddScore(world, scores, new AddScoreRequest { Player = team, Score = 2 }, 1);
        scores.ResetScore(world, player);
        Assert.All(scores.Span.ToArray(), entry => Assert.Equal(default, entry));
    }

    /// <summary>Each stage has three maps, and the rating of the room prefers one of them or none.</summary>
    [Theory]
    [InlineData(0, 100, 7u, "b", 5)]
    [InlineData(0, 199, 7u, "b", 5)]
    [InlineData(0, 200, 1000000u, "c", 2)] // the next group, whose map is not played here: any of the stage
    [InlineData(0, 200, 123456789u, "b", 2)]
    [InlineData(0, 999, 1000000u, "c", 0)] // no group at all
    [InlineData(1, 100, 7u, "b", 0)] // later stages have their bots already
    [InlineData(2, 100, 7u, "a", 0)] // not left to chance
    public void A_map_follows_from_stage_rating_and_seed(int stage, int rating, uint seed, string expected, int bots)
    {
        // MinRating is inclusive and MaxRating exclusive: 199 still falls in the first group and
        // 200 in the second. A rating of 999 is in neither, which leaves the whole stage pool to
        // choose from and no bots.
        using var world = new World("Test");
        var maps = Hashes("a", "b", "c");
        LevelStage[] stages =
        [
            new() { MapPool = maps, RandomizeMapFromMapPool = true },
            new() { MapPool = maps, RandomizeMapFromMapPool = true },
            new() { MapPool = maps, FakeLevelSelectorMaps = [.. Enumerable.Repeat(maps[0], 20)] },
        ];
        var table = new LevelTable { Levels = { ["cup"] = new LevelInfo() }, Stages = [stages] };
        // A group narrows the stage's pool to the maps both have. The first group shares only "b"
        // with the stage, so any seed gives "b". The second shares nothing, so the choice falls
        // back to all three maps and the seed decides, which is why two seeds give "c" and "b".
        MatchmakingGroup[] groups =
        [
            new()
            {
                MinRating = 100,
                MaxRating = 200,
                StartBotCount = 5,
                MapPool = Hashes("x", "b"),
            },
            new()
            {
                MinRating = 200,
                MaxRating = 300,
                StartBotCount = 2,
                MapPool = Hashes("x"),
            },
        ];
        // The groups and the seed reach the selection through the world, not as arguments, so both
        // entities must exist before SelectLevelMap is called.
        world.Create(new MatchmakingGroupsBlob { Blob = new() { Groups = groups } });
        world.Create(new LevelOptions { LevelSeed = seed });
        var level = new CurrentLevelState { LevelName = new() { Value = "cup" } };

        var map = new LoadLevelTrait(world, table).SelectLevelMap(table, level, stage, rating, out var startBots);

        Assert.Equal((Hash128.Of(expected), bots), (map, startBots));
        // The last stage lists 20 selector maps but its pool counts 15, so the list is cut there.
        // The other stages return their three maps.
        Assert.Equal(stage == 2 ? 15 : 3, table.GetMapPool(level, stage).GetCount());

        static Hash128[] Hashes(params string[] names) => [.. names.Select(Hash128.Of)];
    }

    [Theory]
    [InlineData(0, 20, 1)]
    [InlineData(0, 5, 2)]
    [InlineData(0, 1, null)]
    [InlineData(0, 0, null)]
    [InlineData(2, 9, null)]
    public void Few_winners_skip_stages(int current, int winners, int? expected)
    {
        // The next stage is the first later one that passes fewer teams than have won. With 5
        // winners the second stage, which passes 10, would eliminate nobody, so the third is
        // taken. With 1 winner even the third, which passes 1, is no contest.
        LevelStage[] stages = [new() { TeamsToPass = 20 }, new() { TeamsToPass = 10 }, new() { TeamsToPass = 1 }];
        // When no stage is left the method returns false and hands back the current index, not -1
        // or 0.
        Assert.Equal(expected != null, GameFlowSystem.TryGetNextStage(stages, current, winners, out var next));
        Assert.Equal(expected ?? current, next);
    }

    [Fact]
    public void The_tree_of_conditions_asks_inner_nodes_first_and_stops_at_the_answer()
    {
        using var world = new World("Test");
        var team = world.Create(new Identity { ID = 1 });
        var player = world.Create(new TeamLink { Team = team });
        var scores = world.AddBuffer<ScoreStorageComponent>(world.Create());
        // The player's team has ID 1, so its score is the 10 at index 1. The 99 at index 0 would
        // show up a lookup that used the wrong entry.
        scores.CopyFrom([new() { score = 99 }, new() { score = 10 }]);

        // Without any conditions AND holds and OR doesn't, so an empty OR node can't be met.
        Assert.True(Check(NodeType.AND));
        Assert.False(Check(NodeType.OR));
        Assert.True(Check(NodeType.OR, Score(10, CompareType.GreaterOrEqual)));
        Assert.False(Check(NodeType.OR, Score(10, CompareType.Greater)));
        Assert.True(Check(NodeType.OR, Score(10.5f, CompareType.Equal))); // halves go to the even number
        // A condition of an unknown type counts as not met and doesn't throw: it spoils the AND
        // although 10 > 5 holds, while the OR goes on to the next condition and succeeds.
        Assert.False(Check(NodeType.AND, Score(5, CompareType.Greater), new() { Type = (WinConditionType)7 }));
        Assert.True(Check(NodeType.OR, new() { Type = (WinConditionType)7 }, Score(5, CompareType.Greater)));

        var config = new WinConditionContainerConfig
        {
            RootNode =
            {
                Children = { new() { Conditions = { Score(12.9f, CompareType.Equal) } } },
                Conditions = { Score(3, CompareType.Equal) },
            },
        };
        // The child's 12.9 is found before the root's own 3, because inner nodes are searched
        // first. The target is cut to 12, whereas rounding would give 13.
        Assert.True(config.ParseWinScore(out var target));
        Assert.Equal(12, target);

        bool Check(NodeType type, params List<WinConditionNodeData.WinCondition> conditions)
        {
            var tree = WinConditionsContainer.CreateFromSo(
                new() { RootNode = { Type = type, Conditions = conditions } }
            );
            var context = new GameModeContext { World = world, ScoreStorage = scores };
            // Only the player has a TeamLink, so the loop answers from its single row. The false
            // after it is reached only if the query is empty.
            foreach (var row in world.Query<TeamLink>())
                return tree.CheckConditions(
                    new WinConditionCharacterAspect(row),
                    ref context,
                    WinConditionContainerFactory.Create()
                );
            return false;
        }

        static WinConditionNodeData.WinCondition Score(float value, CompareType compare) =>
            new()
            {
                Type = WinConditionType.Score_Value,
                Value = value,
                CompareType = compare,
            };
    }

    [Fact]
    public void Level_teams_share_a_rank_and_finished_ones_come_first()
    {
        Ranking[] ranking =
        [
            new() { TeamId = 0, Score = 7 },
            new() { TeamId = 1, Score = 10 },
            new() { TeamId = 2, Score = 10 },
            new()
            {
                TeamId = 3,
                Score = 10,
                PassedTime = 5,
            },
        ];
        // Place sorts the array itself and fills in the places. At 10 points teams 1 and 2 tie for
        // place 1, team 3 follows because its PassedTime is higher, and it gets 3 rather than 2
        // since a shared place uses up the next one.
        RankingUtility.Place(ranking);
        Assert.Equal([(1, 1), (2, 1), (3, 3), (0, 4)], ranking.Select(entry => (entry.TeamId, entry.Place)));

        // Only racers with an AllPassedTick are ordered, by score and then by the earlier tick:
        // index 3 has 5 points, then index 2 (tick 40) beats index 0 (tick 50) at 3 points each.
        // Index 1 hasn't finished, so in spite of its 9 points it gives the -1 at the end. The
        // scratch array may be longer than the race, as the result has one entry per racer.
        RaceStorageComponent[] race =
        [
            new() { Score = 3, AllPassedTick = new(50) },
            new() { Score = 9 },
            new() { Score = 3, AllPassedTick = new(40) },
            new() { Score = 5, AllPassedTick = new(60) },
        ];
        Assert.Equal([3, 2, 0, -1], CheckWinConditionsSystem.OrderOfFinish(race, new int[8]).ToArray());
    }

    [Fact]
    public void A_race_of_teams_waits_for_those_who_may_still_win_it()
    {
        using var world = new World("Test");
        world.AddSystems([typeof(RaceProgressSystem), typeof(CheckWinConditionsSystem)]);
        // One gate and two laps make a full race two checkpoints long, which is why arriving is
        // written as Checkpoint = 2 below.
        var gates = new RaceCheckpointParentData { EntityToIndex = { ["gate"] = 0 } };
        world.Create(new RaceCheckpointParent { Data = gates, LapCount = 2 });
        // Points go by order of arrival. Player 2 comes first and earns 6 for team 1, players 0
        // and 1 earn 3 + 2 = 5 for team 0, and player 3 earns the last 1, so team 1 wins by 7 to
        // 5.
        world.Create(new RaceCoopScoreTable { Data = new() { Score = [6, 3, 2, 1] } });
        world.AddBuffer<RaceStorageComponent>(world.Create());
        world.AddBuffer<ScoreStorageComponent>(world.Create());
        world.Create(new GameFlowData { CurrentState = GameFlowState.Play, RoundCtx = { TeamsToPass = 1 } });
        world.Create(new NetworkTime());
        world.Create(new WorldContext());
        var conditions = new WinConditionContainerConfig
        {
            RootNode = { Conditions = { new() { Type = WinConditionType.Race_Coop } } },
        };
        world.Create(
            new WinConditionsData { Enabled = true, WinConditions = WinConditionsContainer.CreateFromSo(conditions) }
        );
        var players = new Entity[6];
        var team = Entity.Null;
        for (var i = 0; i < players.Length; i++)
        {
            // Each even index starts a new team and the odd one after it joins, so players 0 and 1
            // are team 0, 2 and 3 team 1, 4 and 5 team 2.
            if (i % 2 == 0)
                world.AddBuffer<TeamMember>(team = world.Create(new Identity { ID = (ushort)(i / 2) }));
            players[i] = world.Create(new TeamLink { Team = team });
            world.Add(
                players[i],
                new CharacterLink { CharacterEntity = world.Create(new RaceCheckpointReachComponent()) }
            );
            // The tags are on every player from the start, and WinnerTag carries its own IsWinner
            // flag. Having the component therefore doesn't mean having won.
            world.Add<PassedTag>(players[i]);
            world.Add<WinnerTag>(players[i]);
            world.Add<DroppedTag>(players[i]);
            world.Buffer<TeamMember>(team).Add(new TeamMember { Player = players[i] });
        }

        Assert.Equal([], WinnersAfter(100, 2));
        // Team 0 is complete with 5 points, but team 1 already has 6 and a racer still on the way,
        // so nobody may be declared winner yet.
        Assert.Equal([], WinnersAfter(110, 0, 1)); // a whole team, but the other may earn more
        Assert.Equal([2, 3], WinnersAfter(120, 3));
        Assert.Equal(new NetworkTick(120), world.Get<WinnerTag>(players[2]).Tick);
        Assert.Equal(
            [5, 7, 0],
            world.SingletonBuffer<RaceStorageComponent>().Span.ToArray().Select(team => team.Score)
        );

        // The ticks and updates run as soon as this is called, but the returned query is lazy and
        // reads the tags when it is enumerated. Each result must be compared before the next call.
        IEnumerable<int> WinnersAfter(uint tick, params int[] arrived)
        {
            world.Singleton<NetworkTime>().ServerTick = new(tick);
            foreach (var player in arrived)
                world
                    .Get<RaceCheckpointReachComponent>(world.Get<CharacterLink>(players[player]).CharacterEntity)
                    .Checkpoint = 2;
            // The systems are run by hand in this order, so that the check already counts the
            // arrivals of the same tick.
            world.System<RaceProgressSystem>().UpdateNow();
            world.System<CheckWinConditionsSystem>().UpdateNow();
            return players
                .Index()
                .Where(player => world.Get<WinnerTag>(player.Item).IsWinner)
                .Select(player => player.Index);
        }
    }

    [Theory]
    [InlineData(SpawnPointStrategy.Default, 0, "far")] // nobody near: as far from death and others as can be
    [InlineData(SpawnPointStrategy.Default, 100, "near")] // all blocked: the set's fallback
    [InlineData(SpawnPointStrategy.FarPoint, 0, "far")]
    [InlineData(SpawnPointStrategy.NearestPoint, 0, "near")]
    [InlineData(SpawnPointStrategy.SpecificPoint, 0, "middle")]
    [InlineData(SpawnPointStrategy.RandomPoint, 0, "far")] // by the tick of the respawn
    public void The_dead_come_back_where_the_strategy_says(SpawnPointStrategy strategy, float block, string expected)
    {
        // The other player stands at z = 2 and distances to the death point count from the origin.
        // "far" is 9 from the death point and 7 from the other player, the largest on both counts,
        // while "near" is only 1 from each. With a block distance of 100 every point is too close
        // to the other player, so the fallback NearestPoint decides.
        var preset = Preset(block, ("middle", 5), ("near", 1), ("far", 9));
        Vector3[] others = [new(0, 0, 2)];
        Assert.Equal(
            expected,
            SpawnPointSelector
                .SelectSpawnPoint(
                    new CharacterSpawner { Strategy = strategy, SpawnTime = new(RandomTick) },
                    preset,
                    others
                )
                .Name.Text
        );
    }

    [Theory]
    [InlineData(0, "0")]
    [InlineData(1, "0")]
    [InlineData(3, "2")]
    [InlineData(5, "1")] // second lap of three gates
    public void Racers_come_back_at_the_last_gate(int passed, string expected)
    {
        // One set per gate, with a single point named after it, so the name of the result tells
        // which gate was chosen. The gate is (passed - 1) modulo 3: after 5 checkpoints it is 4
        // modulo 3 = 1. With none passed it stays at gate 0.
        var sets = Enumerable.Range(0, 3).Select(gate => Set(0, ($"{gate}", gate))).ToArray();
        var preset = new RespawnSystemPreset
        {
            SettingsRef = new() { Sets = sets, AllPoints = [] },
        };
        Assert.Equal(expected, SpawnPointSelector.RaceSpawnPoint(default, preset, passed, 3, []).Name.Text);
        // With somebody on every point one still comes back there, not at the world's origin.
        Vector3[] crowd = [Vector3.Zero, new(0, 0, 1), new(0, 0, 2)];
        Assert.Equal(expected, SpawnPointSelector.RaceSpawnPoint(default, preset, passed, 3, crowd).Name.Text);
    }

    /// <summary>
    /// Both distances weigh 1, so neither the death point nor the other players dominate the
    /// choice.
    /// </summary>
    static RespawnSystemPreset Preset(float block, params (string name, float z)[] points) =>
        new()
        {
            SettingsRef = new()
            {
                Sets = [Set(block, points)],
                AllPoints = [],
                DistanceToDeathPointWeight = 1,
                DistanceToEnemyWeight = 1,
            },
        };

    /// <summary>
    /// Points differ only in z, which makes a distance the plain difference of two numbers. The
    /// fallback strategy matters only when the block distance rules out all points of the set.
    /// </summary>
    static SpawnPointSet Set(float block, params (string name, float z)[] points) =>
        new()
        {
            DistanceToEnemyToBlock = block,
            FallbackStrategy = SpawnPointStrategy.NearestPoint,
            RespawnPoints =
            [
                .. points.Select(point => new SpawnPoint { Name = point.name, Position = new(0, 0, point.z) }),
            ],
        };

    [Fact]
    public void The_barrier_opens_by_the_countdown()
    {
        var barrier = new PrepareGameBarrierState();
        var data = new PrepareGameBarrierData
        {
            TurnOffTime = -0.5f,
            TimeToDissolve = 1,
            TimeToHidePillars = 2,
        };
        var flow = new GameFlowData { CurrentState = GameFlowState.Prepare, StartTime = new(1000) };
        // While the state is still Prepare the barrier refuses to initialise, so the caller has to
        // try again once the state is Ready.
        Assert.False(PrepareGameBarrierSystem.TryInitialize(ref barrier, data, flow, 60));
        flow.CurrentState = GameFlowState.Ready;
        Assert.True(PrepareGameBarrierSystem.TryInitialize(ref barrier, data, flow, 60));
        // At 60 ticks a second each time builds on the one before: 1000 - 0.5 * 60 = 970 starts
        // the dissolve, 970 + 1 * 60 = 1030 ends it, and 1030 + 2 * 60 = 1150 hides the pillars.
        Assert.Equal(
            (970u, 1030u, 1150u),
            (barrier.TickToStartDesolve.Index, barrier.EndTick.Index, barrier.TickToHidePillars.Index)
        );
    }
}
