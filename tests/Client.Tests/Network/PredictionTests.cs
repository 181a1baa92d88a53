/*
 * Checks how closely a client's prediction follows the server by comparing the two worlds of one
 * running NetMatch. The client is usually at another tick than the server, so values are recorded
 * by tick and by an id known to both sides, and mostly compared once the run is over. Recording
 * happens in handlers on Stepped or in small systems added to a world; Truth holds the server's
 * side, and TrueCommandSystem feeds it to the client. The tests print their figures and hold them
 * within bounds, often with a lowest number of samples, so that a run in which little happened
 * doesn't pass.
 */
using System.Numerics;
using Engine.Entities;
using Engine.Netcode;
using Engine.Scenes;
using Engine.Transforms;
using Pexa.Client.Network;
using Pexa.Common.Animation;
using Pexa.Common.Character;
using Pexa.Common.Combat.Shake.Components;
using Pexa.Common.ImpactEffects;
using Pexa.Common.ImpactEffects.Systems;
using Pexa.Common.Input;
using Pexa.Common.LocoStateMachine;
using Pexa.Common.MovingPlatform;
using Pexa.Common.Ranged;
using Pexa.Common.Replication;
using Command = Pexa.Common.Input.Input;

namespace Pexa.Tests;

public class PredictionTests(ITestOutputHelper output)
{
    /// <summary>Commands and positions of the server's heroes, by tick and replication id.</summary>
    sealed class Truth : IComponent
    {
        /// <summary>
        /// Not trimmed while the match runs, so a tick can still be looked up after a long run. The
        /// snapshots below are dropped early.
        /// </summary>
        public readonly Dictionary<(NetworkTick, int), (Command Command, Vector3 Position)> Heroes = [];
        public readonly Dictionary<NetworkTick, Snapshot> Snapshots = [];

        /// <summary>
        /// Recording starts with the first step after the constructor. Creating the object is
        /// enough; it need not be put into a world.
        /// </summary>
        public Truth(NetMatch match, bool keepsSnapshots = false) =>
            match.Stepped += () =>
            {
                var world = match.Server.World;
                var now = NetMatch.Now(world);
                // The command is stamped with the tick in which the server used it, whatever tick
                // it carried before, because the client has to find it under that tick.
                foreach (var row in world.Query<CurrentInput, Replicated>())
                    Heroes[(now, row.Get<Replicated>().Name.Id)] = (
                        row.Get<CurrentInput>().Value with
                        {
                            Tick = now,
                        },
                        row.Get<LocalTransform>().Position
                    );
                if (!keepsSnapshots)
                    return;
                // Keeps the last 60 ticks: at tick 100, number 40 goes and 41 to 100 remain.
                Snapshots.Remove(now.Add(-60));
                // The inner assignment stores the new snapshot and hands the same object to
                // Capture, which fills it.
                world.Singleton<NetworkEnd>().Records.Capture(Snapshots[now] = new Snapshot(), now, 1);
            };
    }

    /// <summary>
    /// Runs first in each predicted tick and before the input is read, so the server's own commands
    /// replace what the client would have guessed.
    /// </summary>
    [Manual]
    [InGroup<PredictedGroup>(First = true), Before<InputCommandGroup>]
    sealed class TrueCommandSystem : SystemBase
    {
        protected override void OnUpdate()
        {
            var now = NetMatch.Now(World);
            foreach (var row in World.Query<Command, Replicated>())
                for (var age = 0; age < 2; age++)
                    if (
                        World
                            .Singleton<Truth>()
                            .Heroes.TryGetValue((now.Add(-age), row.Get<Replicated>().Name.Id), out var hero)
                    )
                        row.Buffer<Command>().Put(hero.Command);
        }
    }

    /// <summary>
    /// Runs at the very end of a predicted tick, replays included, so Then sees the finished state
    /// of that tick. Until a test sets it, nothing happens.
    /// </summary>
    [Manual]
    [InGroup<PredictedGroup>(Last = true), After<Common.EndPredictedSimulationSystemGroup>]
    sealed class AfterTickSystem : SystemBase
    {
        public Action<NetworkTick>? Then;

        protected override void OnUpdate() => Then?.Invoke(NetMatch.Now(World));
    }

    /// <summary>
    /// Reads the requests before ImpactEffectSystem gets to them. In the set, equal requests count
    /// once.
    /// </summary>
    [Manual]
    [InGroup<PredictedFixedStepGroup>(Last = true), Before<ImpactEffectSystem>]
    sealed class EffectRequestSystem : SystemBase
    {
        public readonly HashSet<ImpactEffectCreateRequest> Seen = [];

        protected override void OnUpdate()
        {
            foreach (var row in World.Query<ImpactEffectCreateRequest>())
                Seen.Add(row.Get<ImpactEffectCreateRequest>());
        }
    }

    static NetMatch WithTrueCommands(string level)
    {
        // The input is delayed so much that the client only predicts ticks that the server has already run.
        var match = new NetMatch(level, new LineQuality(Delay: 0.2));
        // The order matters: TrueCommandSystem asks the client's world for Truth in its updates,
        // so Truth is created before the system is added, and both are there before play begins.
        var world = match.Client.World;
        world.Create(new Truth(match, keepsSnapshots: true));
        world.AddSystem<TrueCommandSystem>();
        // Both are switched off so that the delay set on the next line stays as it is.
        world.System<DynamicCommandSlack>().Enabled = world.System<InputDelaySystem>().Enabled = false;
        // At 60 ticks a second, 17 ticks are about 0.28 seconds, more than the line's delay of
        // 0.2.
        world.Singleton<ClientTickRate>().ForcedInputLatencyTicks = 17;
        match.UntilPlay();
        return match;
    }

    /// <summary>
    /// The number is the share of compared heroes that may be off: of 6000 comparisons, 0.005 lets
    /// 30 pass.
    /// </summary>
    [Theory]
    [InlineData("toybox", 0.005)]
    [InlineData("first-steps", 0.012)] // heroes jostle on the toast, and a replay can start it a tick early or late
    [InlineData("last-train", 0.015)] // they do so along the wagons' walls, too, and jump out of blows there
    public void With_the_true_commands_a_replay_ends_where_the_server_did(string level, double mostMissed)
    {
        using var match = WithTrueCommands(level);
        var world = match.Client.World;
        var truth = world.Singleton<Truth>();
        var replays = 0;
        var missed = 0;
        var replayed = new Snapshot();
        var firstDifferences = new Dictionary<int, string>();
        world.AddSystem<AfterTickSystem>().Then = tick =>
        {
            // Counts from the last snapshot applied. If that was tick 100, a replay passes 101
            // with age 1 and reaches 108 with age 8, where the result is judged; later ticks are
            // skipped.
            var age = tick.TicksSince(NetMatch.EndOf(match.Client).AppliedTick);
            if (age > 8 || !truth.Snapshots.TryGetValue(tick, out var real))
                return;
            // Age 1 is the start of a new replay, so the notes on the previous one are dropped.
            if (age == 1)
                firstDifferences.Clear();

            foreach (var row in world.Query<CurrentInput, Replicated>())
            {
                // Only the server decides where a hero comes back.
                if (row.Get<LocoStateMachineComponent>().CurrentStateName.ToString().StartsWith("Dead"))
                    continue;

                var id = row.Get<Replicated>().Name.Id;
                // A hero for whom the server has no record in this tick doesn't count as off.
                var isOff =
                    truth.Heroes.TryGetValue((tick, id), out var hero)
                    && Vector3.Distance(hero.Position, row.Get<LocalTransform>().Position) > 0.01f;
                // Only the first tick in which a hero strays is described, since the differences
                // after it follow from it. The fields of both snapshots are compared to name the
                // cause; those of the animator are left out of the text.
                if (isOff && !firstDifferences.ContainsKey(id))
                {
                    NetMatch.EndOf(match.Client).Records.Capture(replayed, tick, 1);
                    var fields = StateChecksum
                        .Differences(MatchProtocol.Protocol, real, replayed)
                        .Where(found => found.Id == id && !found.Field.StartsWith("Animator"));
                    firstDifferences[id] =
                        $"tick {tick} +{age} hero {id} {row.Get<LocoStateMachineComponent>().CurrentStateName}: {string.Join("; ", fields.Select(found => $"{found.Field} {found.Values}"))}";
                }

                // Earlier ages serve to find the first difference. Counting at age 8 alone gives
                // one sample per hero and replay.
                if (age < 8)
                    continue;
                replays++;
                // missed goes up only when the hero is off, and the first ten cases are printed.
                // The entry for id exists by then, as it was written above in this tick at the
                // latest.
                if (isOff && missed++ < 10)
                    output.WriteLine(firstDifferences[id]);
            }
        };
        match.Run(25);

        output.WriteLine($"{missed} of {replays}");
        // Asks for enough samples first, as the share below says little about a handful of them.
        Assert.InRange(replays, 5000, int.MaxValue);
        Assert.InRange(missed, 0, replays * mostMissed);
    }

    [Theory]
    [InlineData("last-train")]
    [InlineData("candy-volcano")]
    [InlineData("coin-garden")]
    public void Platforms_are_drawn_where_the_server_has_them_however_they_start_stop_and_jump(string level)
    {
        using var match = new NetMatch(level, LineQuality.Good);
        var real = new Dictionary<(NetworkTick, int), Vector3>();
        var isRecording = false;
        var drawn = new List<(NetworkTick Tick, int Platform, Vector3 Position)>();
        match.Stepped += () =>
        {
            // Recorded from before play begins, since a drawn frame is also compared with the tick
            // before its own. PrePlacedIndex names a platform alike on both sides, which its
            // entity need not do.
            foreach (var row in match.Server.World.Query<MovingPlatform, PrePlacedIndex, LocalTransform>())
                real[(NetMatch.Now(match.Server.World), row.Get<PrePlacedIndex>().Value)] =
                    row.Get<LocalTransform>().Position;
            if (!isRecording)
                return;
            // LocalToWorld is where the platform is drawn, which can lie between two ticks.
            foreach (var row in match.Client.World.Query<MovingPlatform, PrePlacedIndex, LocalToWorld>())
                drawn.Add(
                    (
                        NetMatch.Now(match.Client.World),
                        row.Get<PrePlacedIndex>().Value,
                        row.Get<LocalToWorld>().Position
                    )
                );
        };
        match.UntilPlay();
        isRecording = true;
        match.Run(60);

        // A drawn platform may be near its place in this tick or in the one before, whichever is
        // closer. If it jumps from 0 to 10, drawing it at either end is off by 0, but halfway it
        // is off by 5 and wrong. Frames whose ticks the server has not recorded are left out.
        var wrong = drawn
            .Where(one =>
                real.ContainsKey((one.Tick, one.Platform)) && real.ContainsKey((one.Tick.Add(-1), one.Platform))
            )
            .Select(one =>
                (
                    one.Tick,
                    one.Platform,
                    Off: MathF.Min(
                        Vector3.Distance(one.Position, real[(one.Tick, one.Platform)]),
                        Vector3.Distance(one.Position, real[(one.Tick.Add(-1), one.Platform)])
                    )
                )
            )
            .Where(one => one.Off > 0.5f)
            .ToArray();
        output.WriteLine($"{wrong.Length} of {drawn.Count}: {string.Join(" ", wrong.Take(20))}");
        Assert.Empty(wrong);

        // A platform that is not drawn between its two last ticks in some frames moves in jerks.
        var jerks = drawn
            .GroupBy(one => one.Platform, one => one.Position)
            .Select(way => way.Zip(way.Skip(1), Vector3.Distance).ToArray())
            .Sum(steps => steps.Zip(steps.Skip(1)).Count(pair => Math.Abs(pair.First - pair.Second) > 0.1f));
        // A jerk is a change of more than 0.1 between the lengths of two steps in a row: steps of
        // 0.2, 0.2, 0 and 0.4 hold two of them.
        output.WriteLine($"{jerks} jerks");
        Assert.InRange(jerks, 0, drawn.Count / 50); // some 1% are starts, stops and teleports
    }

    [Fact]
    public void On_a_good_line_little_is_sent_and_little_is_guessed_wrong()
    {
        using var match = new NetMatch("toybox", LineQuality.Good);
        var world = match.Client.World;
        var truth = new Truth(match);
        match.UntilPlay();
        var shown = new List<((NetworkTick, int) Hero, Vector3 Position)>();
        var applied = default(NetworkTick);
        match.Stepped += () =>
        {
            // Looks only at frames in which a new snapshot has been applied, so a frame without
            // news is not counted again.
            if (applied == NetMatch.EndOf(match.Client).AppliedTick)
                return;
            applied = NetMatch.EndOf(match.Client).AppliedTick;
            // The player's own hero is left out, as its commands are known to the client at once;
            // the question is how well the others are guessed.
            foreach (var row in world.Query<CurrentInput, Replicated>())
                if (!row.IsEnabled<OwnedLocally>())
                    shown.Add(
                        ((NetMatch.Now(world), row.Get<Replicated>().Name.Id), row.Get<LocalTransform>().Position)
                    );
        };

        match.Run(25);

        // Compared only after the run, because a frame may show a tick the server has yet to
        // reach. What it didn't reach by the end is dropped.
        var errors = shown
            .Where(one => truth.Heroes.ContainsKey(one.Hero))
            .Select(one => Vector3.Distance(one.Position, truth.Heroes[one.Hero].Position))
            .Order()
            .ToArray();
        var figures = NetMatch.EndOf(match.Client).Statistics;
        output.WriteLine(
            $"Others are off by {errors[errors.Length / 2]} m, a tenth of them by {errors[errors.Length * 9 / 10]} m. Packed to 1/{figures.RawBytes / figures.SnapshotBytes}."
        );
        // The errors are sorted, so of 1000 the one at 500 is the middle and the one at 900 is
        // exceeded by only a tenth. The second bound is much wider, to allow for sudden turns
        // nobody could foresee.
        Assert.InRange(errors[errors.Length / 2], 0, 0.01);
        Assert.InRange(errors[errors.Length * 9 / 10], 0, 0.45);
        Assert.InRange(figures.SnapshotBytes, 1, figures.RawBytes / 13);
        Assert.InRange(figures.UpBytesPerSecond, 1, 12_000);
        Assert.InRange(figures.CorrectedShare, 0, 0.03);
        Assert.InRange(figures.LateCommandShare, 0, 0.001);
        Assert.InRange(figures.MeanReplayedTicks, 1, 10);
    }

    [Theory]
    [InlineData("bad", 0.025)]
    [InlineData("awful", 0.095)]
    public void On_a_slow_line_the_input_waits_a_little_and_the_own_hero_is_seldom_put_right(
        string line,
        double mostCorrected
    )
    {
        var quality = LineQuality.Parse(line)!;
        using var match = new NetMatch("toybox", quality, quality, quality, quality);
        match.UntilPlay();

        match.Run(30);

        var figures = match.Hosted.Clients.Select(client => NetMatch.EndOf(client).Statistics).ToArray();
        // Divides the sums instead of averaging the clients' shares, so a client with few replays
        // weighs little: 1 of 10 and 0 of 90 make 1%, not 5%.
        var corrected = (double)figures.Sum(client => client.OwnCorrections) / figures.Sum(client => client.OwnReplays);
        output.WriteLine($"{corrected:P2} corrected");
        Assert.InRange(corrected, 0, mostCorrected);
        // Nobody sets this value in the test: the delay has to settle at 4 ticks, about 67
        // milliseconds, by itself.
        Assert.Equal(4, match.Client.World.Singleton<ClientTickRate>().ForcedInputLatencyTicks);
    }

    [Fact]
    public void Rivals_run_on_while_their_commands_are_late()
    {
        using var match = new NetMatch("toybox", LineQuality.Good, LineQuality.Good);
        match.UntilPlay();
        var seen = 0;
        var stops = 0;
        match.Stepped += () =>
        {
            // Looked up in each step, so it still finds the rival if their hero changes. The
            // replication id leads from the server's hero to the same one in the client's world.
            var rival = NetMatch.HeroOf(match.Server.World, match.PlayerWith(2));
            var id = match.Server.World.Get<Replicated>(rival).Name.Id;
            foreach (var row in match.Client.World.Query<CurrentInput, Replicated, Health>())
                if (row.Get<Replicated>().Name.Id == id && !row.Get<Health>().IsDead)
                {
                    seen++;
                    // Standing means a command without a direction. Dead heroes were left out
                    // above, as they have no reason to run.
                    stops += row.Get<CurrentInput>().Value.Direction == Vector2.Zero ? 1 : 0;
                }
        };

        // Ten short gaps of 0.12 seconds in the rival's line, a second apart, during which the
        // server has to do without fresh commands.
        for (var i = 0; i < 10; i++)
        {
            match.Cut(1, 0.12);
            match.Run(1);
        }

        output.WriteLine($"stood in {stops} of {seen} frames");
        Assert.InRange(seen, 300, int.MaxValue);
        Assert.InRange(stops, 0, seen / 20); // for a moment after a return, nobody has given a command
    }

    [Fact]
    public void After_a_stall_of_the_client_its_commands_are_in_time_again_at_once()
    {
        using var match = new NetMatch("toybox", LineQuality.Good);
        match.UntilPlay();
        var figures = NetMatch.EndOf(match.Client).Statistics;
        // Commands that were late before the first stall are taken off again below.
        var lateBefore = figures.LateCommands;
        var stalled = 0;

        for (var ticks = 2; ticks <= 7; ticks++)
        {
            // Only the server is stepped, so the client falls behind by this many ticks.
            for (var i = 0; i < ticks; i++)
                match.Hosted.StepServer(NetMatch.Step);
            stalled += ticks;
            match.Run(2);
        }

        // Nobody can give the commands of the ticks that passed meanwhile.
        output.WriteLine($"{figures.LateCommands - lateBefore} were late for {stalled} missed ticks.");
        // The stalls of 2 to 7 ticks add up to 27, so at most 32 commands may be late. A client
        // that took long to catch up would lose many more in the 2 seconds after each stall.
        Assert.InRange(figures.LateCommands - lateBefore, 0, stalled + 5);
    }

    [Fact]
    public void Each_shot_and_effect_is_shown_once_however_often_its_tick_is_replayed()
    {
        using var match = WithTrueCommands("toybox");
        // Counting on the server begins here, with play already under way; start marks that tick,
        // so effects begun earlier can be left out on the client.
        var raised = match.Server.World.AddSystem<EffectRequestSystem>().Seen;
        var start = NetMatch.Now(match.Server.World);
        HashSet<Entity> fired = [],
            flying = [];
        var shown = new Dictionary<Entity, ImpactEffectCreateRequest>();
        // An entity seen in many frames counts once. If a replay made a second one for the same
        // shot, that would be a new entity and raise the count.
        match.Stepped += () =>
        {
            foreach (var row in match.Server.World.Query<RangedWeaponProjectile>())
                fired.Add(row.Entity);
            foreach (var row in match.Client.World.Query<RangedWeaponProjectile>())
                flying.Add(row.Entity);
            foreach (var row in match.Client.World.Query<ImpactEffect>())
                shown[row.Entity] = row.Get<ImpactEffect>().Request;
        };

        match.Run(25);

        // Counted for each preset on its own: with 10 raised, 12 shown make a surplus of 2 and 8
        // make 0, so a shortage of one kind can't hide a surplus of another.
        var surplus = raised
            .CountBy(request => request.EffectPresetId)
            .Sum(kind =>
                Math.Max(
                    0,
                    shown.Values.Count(effect => effect.EffectPresetId == kind.Key && effect.Start.IsNewerThan(start))
                        - kind.Value
                )
            );
        output.WriteLine($"{flying.Count} of {fired.Count} shots, {surplus} effects too many of {raised.Count}.");
        // With 40 shots fired, 37 to 41 may be seen in flight, since some are only under way on
        // one side at either end of the run. At least one has to be seen.
        Assert.InRange(flying.Count, Math.Max(1, fired.Count - 3), fired.Count + 1);
        Assert.InRange(surplus, 0, raised.Count / 50);
    }

    [Fact]
    public void A_heavy_blow_shakes_the_camera_at_once_and_not_when_the_server_has_told_of_it()
    {
        using var match = WithTrueCommands("toybox");
        var delays = new Dictionary<(NetworkTick, int), int>();
        match.Stepped += () =>
        {
            // The first sight of an impulse counts: TryAdd ignores the later frames in which it
            // still lasts, so the delay doesn't grow with its duration.
            foreach (var row in match.Client.World.Query<WorldImpulse>())
                if (row.Get<WorldImpulse>() is var impulse)
                    delays.TryAdd(
                        (impulse.BeginTick, impulse.ShakePresetID),
                        NetMatch.Now(match.Client.World).TicksSince(impulse.BeginTick)
                    );
        };

        match.Run(25);

        // A predicted shake shows within a few ticks of its start, whereas one that had to come
        // from the server would show much later. A quarter of them may do so.
        var late = delays.Values.Count(delay => delay > 3);
        output.WriteLine($"{late} of {delays.Count} late");
        Assert.InRange(late, 0, delays.Count / 4);
        Assert.InRange(delays.Count, 5, int.MaxValue);
    }

    [Fact]
    public void Who_returns_is_never_drawn_at_the_place_of_death_again()
    {
        var line = LineQuality.Awful;
        using var match = new NetMatch("tilt", line, line, line, line);
        match.UntilPlay();
        // The last two drawn positions of each client's own hero. They start at zero, so a hero
        // first drawn more than 4 from the origin counts as a jump as well.
        var last = match.Hosted.Clients.ToDictionary(client => client, _ => (Before: Vector3.Zero, Now: Vector3.Zero));
        var returns = 0;
        var flickers = 0;
        match.Stepped += () =>
        {
            foreach (var client in match.Hosted.Clients)
            foreach (var row in client.World.Query<OwnedLocally, CurrentInput, LocalToWorld>())
            {
                var position = row.Get<LocalToWorld>().Position;
                var (before, now) = last[client];
                // More than 4 within one frame is a jump, not a run. A jump straight after another
                // is a flicker: drawn at 0, 20 and 20 the hero has returned, but at 0, 20 and 0 it
                // was shown at the old place again.
                if (Vector3.Distance(position, now) > 4)
                {
                    returns++;
                    flickers += Vector3.Distance(now, before) > 4 ? 1 : 0;
                }
                last[client] = (now, position);
            }
        };

        match.Run(60);

        output.WriteLine($"{flickers} flickers in {returns} jumps");
        // Without enough returns, finding no flicker would prove nothing.
        Assert.InRange(returns, 5, int.MaxValue);
        Assert.Equal(0, flickers);
    }

    [Fact]
    public void Replays_leave_no_entities_behind()
    {
        using var match = new NetMatch("toybox", LineQuality.Bad);
        match.UntilPlay();
        // The two worlds don't hold equally many entities to begin with, so the test compares the
        // difference before and after instead of expecting zero.
        var before = Surplus();

        match.Run(40);
        match.EndRound();
        match.Run(3); // until what was in the air has landed, and the client has heard of it

        Assert.InRange(Surplus() - before, -10, 10);

        // The fight goes on, so some entities have just come or gone and are not on both sides yet. Those that a replay
        // left behind would stay different.
        for (var i = 0; i < 20 && Copies(match.Client.World) != Copies(match.Server.World); i++)
            match.Run(0.1);
        // The loop above gives the two sides up to 2 seconds to agree, and this fails if they
        // still don't.
        Assert.Equal(Copies(match.Server.World), Copies(match.Client.World));

        static int Copies(World world) => world.Query<Replicated>().Count;

        int Surplus() => match.Client.World.EntityCount - PlayingEffects() - match.Server.World.EntityCount;

        // Effects exist only on the client, and their number depends on the fight.
        int PlayingEffects()
        {
            var world = match.Client.World;
            var longest = world.Singleton<ImpactEffectsConfig>().EffectMaxDuration;
            var count = 0;
            // Only effects still within their time are taken off. One that has expired but is
            // still there stays in the surplus, so effects left behind show up.
            foreach (var row in world.Query<ImpactEffect>())
                if (!row.Get<ImpactEffect>().IsExpired(NetMatch.Now(world), longest, 1 / 60f))
                    count++;
            return count;
        }
    }

    [Fact]
    public void The_toys_of_all_heroes_swell_and_shrink_as_the_server_says()
    {
        using var match = new NetMatch("toybox", LineQuality.Good);
        match.UntilPlay();
        var held = 0;
        var restarts = 0;
        var framesApart = new Dictionary<int, int>();
        var longest = 0;
        match.Stepped += () =>
        {
            var real = Toys(match.Server.World);
            foreach (var (hero, isSwollen) in Toys(match.Client.World))
            {
                held++;
                // Counts frames in a row: apart, apart, agreed, apart gives 1, 2, 0, 1, and
                // longest stays at 2. A hero without a toy on the server counts as not swollen
                // there.
                framesApart[hero] =
                    isSwollen == real.GetValueOrDefault(hero) ? 0 : framesApart.GetValueOrDefault(hero) + 1;
                longest = Math.Max(longest, framesApart[hero]);
            }
            // Counts the frames in which the animation state applied last is not the current one.
            foreach (var row in match.Client.World.Query<CurrentInput, LocoStateMachineComponent>())
                if (row.Get<LocoStateMachineComponent>() is var machine)
                    restarts += machine.LastAppliedAnimationState != machine.CurrentState ? 1 : 0;
        };

        match.Run(40);

        output.WriteLine($"{held} held, apart for {longest} frames, {restarts} animations started again");
        Assert.InRange(held, 1000, int.MaxValue);
        // The client may lag behind or run ahead of the server for up to 30 frames, half a second
        // at 60 a second, but not stay apart.
        Assert.InRange(longest, 0, 30);
        Assert.InRange(restarts, 0, held / 100);

        static Dictionary<int, bool> Toys(World world)
        {
            var found = new Dictionary<int, bool>();
            // Heroes with an empty parameter buffer are left out. The first parameter tells
            // whether the toy is swollen: any value but 0 means it is.
            foreach (var row in world.Query<PickupAnimatorControllerParameterProxy, Replicated>())
                if (row.Buffer<PickupAnimatorControllerParameterProxy>() is { Length: > 0 } parameters)
                    found[row.Get<Replicated>().Name.Id] = parameters[0].Value != 0;
            return found;
        }
    }
}
