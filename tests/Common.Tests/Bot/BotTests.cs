using System.Numerics;
using Engine.Content;
using Engine.Entities;
using Engine.Hosting;
using Engine.Navigation;
using Engine.Netcode;
using Engine.Physics;
using Engine.Transforms;
using Engine.Trees;
using Pexa.Common.Bot;
using Pexa.Common.Bot.Pathfinding;
using Pexa.Common.Enums;
using Pexa.Common.GameFlow;
using Pexa.Common.Input;
using Pexa.Common.LocoStateMachine;
using Pexa.Common.Match;
using Pexa.Common.Player;
using Pexa.Common.Requests;
using Pexa.Common.Score;
using Pexa.Common.Serialization;
using Pexa.Local;
using Pexa.Server.Bot.Systems;
using Pexa.Server.Bot.Tasks.Base;

namespace Pexa.Tests;

/// <summary>Tests how bots find their paths, and lets them play a match to its end.</summary>
public sealed class BotTests
{
    static readonly MatchContent Content = new(ContentFolder.Find());

    /// <summary>Islands in a row, with a gap that can be jumped, a cliff that can be climbed, and an abyss between
    /// them.</summary>
    static BehaviorTreeManager Islands(params PathGraphLink[] more) => Islands(new World("Test"), more);

    static BehaviorTreeManager Islands(World world, params PathGraphLink[] more)
    {
        foreach (var (z, top) in ((float, float)[])[(0, 0), (12, 0), (23, 3), (45, 3)])
            world.Add(
                world.Create(LocalTransform.At(new Vector3(0, top - 2, z))),
                new PhysicsCollider(Collider.Box(new BoxGeometry(Vector3.Zero, new Vector3(8, 4, z == 23 ? 14 : 8))))
            );
        var physics = new PhysicsWorld();
        physics.Refresh(world);
        var mesh = new NavMeshBuilder().Build(physics, new Aabb(new Vector3(-5, -5, -5), new Vector3(5, 5, 50)));
        var graph = new GraphCreator(
            mesh,
            physics,
            CollisionFilter.Default,
            Content.Bots.Hero,
            Content.Bots.Settings.Links
        ).Create([], [], []);
        Assert.Empty(GraphHelper.ValidateGraph(graph));
        graph.Graph.AddRange(more);

        var ground = new NavMeshes();
        ground.Add(mesh);
        world.Create(ground);
        world.Create(
            new BotNavigationProviderComponent { GraphWeakReference = new Asset<GraphSceneBehaviour>("links", graph) }
        );
        return new BehaviorTreeManager(world, Content.Bots);
    }

    [Fact]
    public void Ways_lead_over_the_links_that_a_hero_can_take()
    {
        var btm = Islands();
        foreach (
            var (from, to, expected, first) in ((float, float, Pathfinder.LinkFindResult, float)[])
                [
                    (-3, 3, Pathfinder.LinkFindResult.FoundPath, 0), // on foot
                    (0, 12, Pathfinder.LinkFindResult.FoundLink, 12), // over the gap
                    (0, 23, Pathfinder.LinkFindResult.FoundLink, 12), // first over the gap, then up
                    (12, 23, Pathfinder.LinkFindResult.FoundLink, 17),
                    (23, 0, Pathfinder.LinkFindResult.FoundLink, 15), // down again
                    (23, 45, Pathfinder.LinkFindResult.Failure, 0), // too far for anybody
                ]
        )
        {
            var found = btm.Pathfinder.FindNextCheapestLinkUsingAreas(
                At(from),
                At(to),
                btm.NavigationLinks,
                out var link,
                out var cost,
                out _
            );
            Assert.Equal((from, to, expected), (from, to, found));
            if (found != Pathfinder.LinkFindResult.FoundLink)
                continue;
            Assert.InRange(link!.NavLinks[^1].Steps[^1].Point.Z, first - 4, first + 4);
            Assert.InRange(cost, MathF.Abs(to - from) * 0.8f, MathF.Abs(to - from) + 25);
        }

        // Off all islands, the nearest part of a link that is only open at times is taken.
        var ferry = new PathGraphLink { NavLinks = [Crossing(33), Crossing(38)] };
        var withFerry = Islands(ferry);
        foreach (var (z, part) in ((float, int)[])[(34, 0), (37, 1)])
        {
            Assert.True(withFerry.Pathfinder.TryFindLink(At(z), At(45), out var link, out var index));
            Assert.Equal((ferry, part), (link, index));
        }

        // A point too high above the ground can't be reached.
        Assert.Equal(
            (true, false),
            (
                btm.Pathfinder.TryGetPathLength(At(0), At(3) + Vector3.UnitY * 1.3f, out _),
                btm.Pathfinder.TryGetPathLength(At(0), At(3) + Vector3.UnitY * 1.5f, out _)
            )
        );

        static Vector3 At(float z) => new(0, z < 16 ? 0 : 3, z);

        static NavLink Crossing(float z) =>
            new()
            {
                Steps = [new LinkStep(LinkStepType.WalkToPoint, At(z))],
                TraversalCheckMode = LinkTraversalCheckMode.SamplePosition,
            };
    }

    /// <summary>The expected text is the result of a task after some turns: its status, the target, the stick and the
    /// buttons. The bot stands near the edge of its island and faces the gap.</summary>
    [Theory]
    [InlineData("CharacterWithinSight", "target: 'it', IgnoreTeammates: false", 1, "Success friend")]
    [InlineData("CharacterWithinSight", "target: 'it', SightRadius: 3", 1, "Failure near")]
    [InlineData("DispenserWithinSight", "target: 'it'", 1, "Success toy")]
    [InlineData("FarthestCharacter", "target: 'it'", 1, "Success lost")]
    [InlineData("FarthestReachableCharacter", "target: 'it', maxDistance: 90", 1, "Success beyond")]
    [InlineData("FarthestReachableCharacter", "target: 'it', maxDistance: 1", 1, "Failure near")]
    [InlineData("IsTargetVincible", "target: 'it'", 1, "Success near")]
    [InlineData("DebugTarget", "target: 'it'", 1, "Success beyond")]
    [InlineData("ResetTarget", "target: 'it'", 1, "Success nobody")]
    [InlineData("MoveToEntity", "target: 'it', HowCloseToCome: 15", 1, "Running near <0, -1>")] // 4 m, by the square
    [InlineData("MoveToEntity", "target: 'it', HowCloseToCome: 17", 1, "Success near")]
    [InlineData("NavigateToEntity", "target: 'it'", 1, "Running near <0, -1>")]
    [InlineData("MoveToPoint", "target: [5, 0, 2]", 1, "Running near <1, 0>")]
    [InlineData("MoveToPoint", "target: [0, 9, 2]", 1, "Running near <0, 0>")]
    [InlineData("NoInputForTime", "TimeOffset: 4", 1, "Success near")]
    [InlineData("NoInputForTime", "TimeOffset: 6", 1, "Failure near")]
    [InlineData("CustomInput", "Input: 'Left'", 2, "Running near <-1, 0>")]
    [InlineData("CustomInput", "Input: 'Dive'", 2, "Running near <0, 0> Slide")]
    [InlineData("CustomInput", "Input: 'Dive'", 3, "Success near <0, 0>")]
    [InlineData("CustomInput", "Input: 'CarefullDive'", 2, "Running near <0, 0>")]
    public void A_task_chooses_and_steers(string task, string settings, int turns, string expected)
    {
        using var world = new World("Test");
        using var content = new ContentCopy();
        content.Write("tree.json", $"{{ {task}: {{ {settings} }} }}");
        world.Create(new NetworkTime { ElapsedNetworkTime = 10 });
        var btm = Islands(world);
        var names = new Dictionary<Entity, string> { [Entity.Null] = "nobody" };
        var us = Character("us", 2, team: 1);
        Character("friend", 1, team: 1);
        var near = Character("near", -2, team: 2);
        btm.DebugEntity = Character("beyond", 12, team: 3);
        Character("lost", 45, team: 4);
        btm.DispenserPositions[Place("toy", 0)] = new Vector3(0, 0, 0);
        btm.CharacterRotations[us] = Quaternion.Identity;
        btm.LastTimeInput[us] = 5;
        var bot = new BotId { CharacterEntity = us, IsActive = true };
        var tree = new TreeLibrary(
            content.Folder,
            ".",
            new AuthoredJson(GameConverters.For(Content.Enums)),
            typeof(BotMind).Assembly
        ).Make("tree", new BotMind(btm, bot));

        var target = tree.Variable<SharedEntity>("it");
        target.Value = near;

        var status = Engine.Trees.TaskStatus.Inactive;
        for (var turn = 0; turn < turns; turn++)
            status = tree.Tick();

        var left = $"{status} {names[target.Value]}";
        if (btm.GetInputs().TryGetValue(us, out var input))
            left += $" {input.Direction}";
        if (input.Buttons != 0)
            left += $" {(Buttons)input.Buttons}";
        Assert.Equal(expected, left);

        bot.IsActive = false;
        Assert.Equal(Engine.Trees.TaskStatus.Failure, tree.Tick());

        Entity Place(string name, float z)
        {
            var entity = world.Create();
            names[entity] = name;
            btm.AllPositions[entity] = new Vector3(0, z < 16 ? 0 : 3, z);
            return entity;
        }

        Entity Character(string name, float z, int team)
        {
            var entity = Place(name, z);
            btm.CharacterPositions[entity] = btm.AllPositions[entity];
            btm.VincibleCharacterPositionsAsDictionary[entity] = btm.AllPositions[entity];
            btm.CharacterToTeam[entity] = new Entity(team, 1);
            return entity;
        }
    }

    [Fact]
    public void They_leave_ground_that_gives_way_and_run_round_it()
    {
        const float Speed = 6,
            Turn = 1 / 30f;
        using var world = new World("Test");
        var btm = Islands(world);
        btm.AvoidedGround.Add((LocalTransform.Identity, 3));
        var bot = world.Create();
        btm.SkillLevels[bot] = SkillLevel.Hard;
        var position = new Vector3(0.5f, 0, -1);
        var goal = new Vector3(0, 0, 6);
        var velocity = Vector3.Zero;
        var lastTimeOnIt = 0f;
        var time = 0f;
        for (; time < 6 && Vector3.Distance(position, goal) > 0.5f; time += Turn)
        {
            btm.CharacterPositions[bot] = position;
            btm.CharacterMotions[bot] = new CharacterMotion(velocity, IsGrounded: true, false, false);
            var toGoal = Vector3.Normalize(goal - position);
            var stick = btm.KeepOffAvoidedGround(
                bot,
                new Input { Direction = new Vector2(toGoal.X, toGoal.Z) }
            ).Direction;
            velocity = new Vector3(stick.X, 0, stick.Y) * Speed;
            position += velocity * Turn;
            if (MathF.Max(MathF.Abs(position.X), MathF.Abs(position.Z)) < 3)
                lastTimeOnIt = time;
        }
        Assert.InRange(lastTimeOnIt, Turn, 0.5f);
        Assert.InRange(time, 1, 5);
    }

    [Fact]
    public void Left_alone_they_finish_the_race_and_one_stands_in_for_a_lost_player()
    {
        Log.Quiet = true;
        using var host = new GameHost { Strict = true };
        using var match = new LocalMatch(Content, "first-steps", 11);
        match.World.OnError = (system, error) =>
            throw new InvalidOperationException($"{system.GetType().Name}: {error}", error);
        host.Add(match.World);
        for (var second = 0; second < 120 && match.Standings().Count(player => player.HasPassed) < 9; second++)
        {
            host.RunFrames(60);
            if (match.State == GameFlowState.Play)
                match.World.Singleton<GameFlowData>().RoundCtx.TeamsToPass = 12;
        }
        Assert.Equal(GameFlowState.Play, match.State);
        Assert.True(match.Standings().Count(player => player is { IsBot: true, HasPassed: true }) >= 9);

        var human = match.Standings().Single(player => !player.IsBot).Player;
        Assert.InRange(Way(), 0, 0.5f);
        RequestUtility.NewSimulation(match.World, new PlayerOutOfGameEvent { PlayerEntity = human });
        Assert.InRange(Way(), 3, 60);
        RequestUtility.NewSimulation(match.World, new PlayerInGameEvent { PlayerEntity = human });
        host.RunFrames(90);
        Assert.False(match.World.Has<BotTag>(human));
        Assert.InRange(Way(), 0, 0.5f);

        float Way()
        {
            var start = Place();
            host.RunFrames(120);
            return Vector3.Distance(start, Place());
        }

        Vector3 Place() =>
            match.World.Get<LocalTransform>(match.World.Get<CharacterLink>(human).CharacterEntity).Position;
    }

    [Fact]
    public void Until_the_start_they_wait_on_their_spots()
    {
        Log.Quiet = true;
        using var host = new GameHost { Strict = true };
        using var match = new LocalMatch(Content, "toybox", 5);
        host.Add(match.World);
        var spots = new Dictionary<Entity, Vector3>();
        var states = new HashSet<string>();
        while (match.State != GameFlowState.Play)
        {
            foreach (var hero in match.World.Query<PlayerLink, LocoStateMachineComponent, LocalTransform>())
            {
                var position = hero.Get<LocalTransform>().Position with { Y = 0 };
                spots.TryAdd(hero.Entity, position);
                Assert.InRange(Vector3.Distance(spots[hero.Entity], position), 0, 0.5f);
                states.Add(hero.Get<LocoStateMachineComponent>().CurrentStateName);
            }
            host.RunFrames(5);
        }
        Assert.Equal(12, spots.Count);
        Assert.Subset(new HashSet<string> { "Idle", "Fall", "Land" }, states);
    }

    [Fact]
    public void Good_ones_strike_whoever_winds_up_near_them_and_win_by_great_blows()
    {
        Log.Quiet = true;
        using var host = new GameHost { Strict = true };
        using var match = new LocalMatch(Content, "toybox", 3);
        host.Add(match.World);
        while (match.State != GameFlowState.Play)
            host.RunFrames(1);
        match.World.SetSingleton(new RoomSkillRating { Value = 2000 });
        var human = match.Standings().Single(player => !player.IsBot).Player;
        var interrupted = 0;
        var before = "";
        var great = new HashSet<(Entity, int Second)>();
        for (var tick = 0; tick < 40 * 60; tick++)
        {
            var hero = match.World.Get<CharacterLink>(human).CharacterEntity;
            match
                .World.Buffer<Input>(hero)
                .Put(
                    new Input
                    {
                        Tick = match.World.Singleton<NetworkTime>().InputTargetTick,
                        Buttons = (int)Buttons.Tap,
                    }
                );
            host.RunFrame(1 / 60f);
            var state = match.World.Get<LocoStateMachineComponent>(hero).CurrentStateName;
            if (state == "Hit" && before is "WindUp" or "WoundUp")
                interrupted++;
            before = state;
            foreach (var rival in match.World.Query<PlayerLink, LocoStateMachineComponent>())
                if (rival.Entity != hero && rival.Get<LocoStateMachineComponent>().CurrentStateName == "ChargedAttack")
                    great.Add((rival.Entity, tick / 60));
        }
        Assert.InRange(interrupted, 8, 40);
        Assert.InRange(great.Count, 20, 100);
    }

    /// <summary>Runs one seed; <c>./bench --finishes</c> runs many.</summary>
    [Theory]
    [InlineData("candy-volcano", "Rail")]
    [InlineData("first-steps", "Rope")]
    public void All_finish_and_some_take_the_ride_beside_the_path(string map, string ride)
    {
        Log.Quiet = true;
        using var host = new GameHost { Strict = true };
        using var match = new LocalMatch(Content, map, 31337);
        host.Add(match.World);
        while (match.State != GameFlowState.Play)
            host.RunFrames(1);
        match.World.Singleton<GameFlowData>().RoundCtx.TeamsToPass = 12;
        var riders = new HashSet<Entity>();
        while (match.State == GameFlowState.Play && Finished() < 11)
        {
            host.RunFrames(20);
            foreach (var hero in match.World.Query<PlayerLink, LocoStateMachineComponent>())
                if (hero.Get<LocoStateMachineComponent>().CurrentStateName == ride)
                    riders.Add(hero.Entity);
        }
        Assert.Equal(11, Finished());
        Assert.InRange(riders.Count, 2, 11);

        int Finished() => match.Standings().Count(player => player is { IsBot: true, HasPassed: true });
    }

    /// <summary>The course needs each move once: slide, run along walls, climb, and ride a lift, a disc and a
    /// rope.</summary>
    [Fact]
    public void They_know_all_moves()
    {
        Log.Quiet = true;
        using var host = new GameHost { Strict = true };
        using var match = new LocalMatch(Content, "training", 3);
        host.Add(match.World);
        while (match.State == GameFlowState.Startup)
            host.RunFrames(1);
        for (var i = 0; i < 3; i++)
            match.World.Create(new BotSpawnRequest { ReadyToPlay = true });
        var moves = new HashSet<string>();
        for (var i = 0; i < 150 * 12 && !match.Standings().Any(player => player.HasPassed); i++)
        {
            host.RunFrames(5);
            foreach (var row in match.World.Query<LocoStateMachineComponent, CharacterTag>())
                moves.Add(row.Get<LocoStateMachineComponent>().CurrentStateName);
        }
        Assert.Contains(match.Standings(), player => player.HasPassed);
        Assert.Superset(new HashSet<string> { "Slide", "WallRun", "WallClimb", "PullUp", "Rope" }, moves);
    }

    [Fact]
    public void Their_points_and_skills_follow_the_players()
    {
        Assert.Equal(
            (1, 1),
            BehaviorTreeManager.Shares(
                3,
                new BotSkillBracketSettings
                {
                    WeakBotProportion = 1,
                    MediumBotProportion = 1,
                    HardBotProportion = 1,
                }
            )
        );
        Assert.Equal((0, 0), BehaviorTreeManager.Shares(5, default));

        var settings = new BotScoreSettings
        {
            ScoreLimitBeforePlayersPassed = 5,
            ScoreMultiplierAfterAllPlayersPassed = 3,
        };
        Assert.Equal((5, 1f), PolicyOf(default, allPassed: false, settings));
        Assert.Equal((0, 3f), PolicyOf(5, allPassed: true, settings));
        Assert.Equal((7, 3f), PolicyOf(7, allPassed: true, settings));
        Assert.Equal(
            (9, 1f),
            PolicyOf(default, allPassed: false, settings with { PreventBotsExceedPlayerScore = true })
        );

        static (int, float) PolicyOf(int limit, bool allPassed, BotScoreSettings settings)
        {
            var policy = ScorePolicy.Default with { Limit = limit };
            UpdateBotsSystem.SetupBotScorePolicy(
                ref policy,
                new GameFlowData { RoundCtx = new RoundContext { AllRealPlayerPassed = allPassed } },
                settings,
                9
            );
            return (policy.Limit, policy.Multiplier);
        }
    }
}
