using System.Numerics;
using Engine.Entities;
using Engine.Transforms;

namespace Engine.Netcode;

/// <summary>Runs on a client each time the world was set to a snapshot, before the later ticks are replayed. It is for
/// systems that compute something from the received state.</summary>
[RunsIn(WorldKind.Client), NeedsConnection]
public sealed class AfterRollbackGroup : RootGroup;

/// <summary>Runs the ticks of a client's frame. When a snapshot has arrived, the world is set back to its tick, and the
/// ticks since then are run again. Then the new ticks follow that the clock asks for.</summary>
sealed class PredictedTicks : IRateManager
{
    /// <summary>The greatest number of ticks that the prediction is ahead of the newest snapshot.</summary>
    const int MaxAhead = 60;

    /// <summary>By what share ticks run slower or faster while <see cref="latency"/> changes.</summary>
    const double SpeedChange = 0.05;

    readonly World world;
    readonly NetworkClient client;
    readonly CommandClock clock;
    readonly CommandLog commands;
    readonly Query ownPlayer;
    readonly Corrections corrections;

    WorldTime frameTime;
    bool isInFrame,
        isFirst;

    /// <summary>Number of ticks that the world is behind the commands now. It moves gradually towards the wanted input
    /// latency.</summary>
    double latency;

    /// <summary>The tick that the world is at, the last tick of this frame, and the newest tick that has ever
    /// run.</summary>
    NetworkTick current,
        target,
        predicted;

    /// <summary>The tick at which the replay is compared with what was shown before.</summary>
    NetworkTick compareAt;

    /// <summary>The player's entity, and its position before the replay.</summary>
    (Entity Entity, Vector3 Position) shown;

    public PredictedTicks(World world, NetworkClient client, CommandClock clock, CommandLog commands)
    {
        this.world = world;
        this.client = client;
        this.clock = clock;
        this.commands = commands;
        ownPlayer = world.Query().All<OwnedLocally, Predicted, LocalTransform>().All(client.Protocol.Command.Component);
        corrections = new Corrections(world, client.Protocol);
        world.SetSingleton(
            new NetworkTime
            {
                ServerTick = new NetworkTick(0),
                InputTargetTick = new NetworkTick(1),
                ServerTickFraction = 1,
            }
        );
        world.System<PredictedGroup>().RateManager = this;
    }

    public NetworkTick Applied { get; private set; }

    /// <summary>The newest tick whose command is final.</summary>
    public NetworkTick Commanded { get; private set; }

    /// <summary>The time in ticks, with a fraction, that the world should be at.</summary>
    double Position => clock.Position - latency;

    public void Reset() => Applied = Commanded = current = predicted = default;

    public bool ShouldUpdate(SystemGroup group)
    {
        if (isInFrame)
            client.Replicas.NoteTick(current, current.Index % NetworkEnd.SnapshotInterval == 0);
        else
            BeginFrame();

        if (compareAt.IsValid && current == compareAt)
            CompareWithShown();

        isInFrame = current.IsValid && target.IsNewerThan(current);
        if (isInFrame)
            BeginTick();
        else
            EndFrame();
        return isInFrame;
    }

    void BeginFrame()
    {
        frameTime = world.Time;
        isFirst = true;
        compareAt = default;
        if (!client.Connection.IsNull)
            client.Replicas.Enter(client.Level);
        if (client.Newest is not { } snapshot)
            return;

        var rate = world.Singleton<TickRate>().SimulationTickRate;
        var settings = world.Singleton<ClientTickRate>();
        var passed = frameTime.Delta * rate;
        var change = settings.ForcedInputLatencyTicks - latency;
        latency += Commanded.IsValid ? Math.Clamp(change, -SpeedChange * passed, SpeedChange * passed) : change;
        clock.Advance(client.OwnTime, passed, settings.TargetCommandSlack, snapshot.Tick.Index + latency);
        SettleCommands(new NetworkTick((uint)clock.Position));

        target = new NetworkTick(Math.Max((uint)Position, snapshot.Tick.Index));
        if (!client.RunsFree && target.TicksSince(snapshot.Tick) > MaxAhead)
            target = snapshot.Tick.Add(MaxAhead);
        if (snapshot.Tick != Applied)
            GoBackTo(snapshot);
        if (current.IsValid && target.TicksSince(current) > MaxAhead)
            current = target.Add(-MaxAhead);
    }

    /// <summary>Uses the input of this frame for all ticks that have become due in it.</summary>
    void SettleCommands(NetworkTick due)
    {
        var count = Commanded.IsValid ? Math.Min(due.TicksSince(Commanded), CommandLog.MaxSent) : 1;
        if (count > 0)
            commands.Take(
                world,
                ownPlayer.First,
                world.Singleton<NetworkTime>().InputTargetTick,
                due.Add(1 - count),
                due
            );
        Commanded = due;
    }

    void GoBackTo(Snapshot snapshot)
    {
        // Ignore a snapshot of a level that this client has left since.
        if (snapshot.Level != 0 && snapshot.Level != client.Replicas.Level)
            return;

        var tick = Applied = snapshot.Tick;
        var isJump = !predicted.IsValid || tick.IsNewerThan(predicted) || predicted.IsNewerThan(target);
        if (isJump)
            predicted = current = snapshot.Level == 0 ? target : tick;
        else if (snapshot.Level != 0)
            RememberShown(tick);

        // Without a level, a replay has nothing to correct.
        if (snapshot.Level != 0)
            current = tick;

        if (client.Replicas.Apply(snapshot, client.OwnId) is { } complaint)
            client.Refuse(DisconnectReason.ProtocolError, complaint);
        world.Singleton<NetworkTime>().ServerTick = current;
        world.TrySystem<AfterRollbackGroup>()?.UpdateNow();
    }

    void RememberShown(NetworkTick snapshotTick)
    {
        compareAt = predicted;
        corrections.Remember();
        shown.Entity = ownPlayer.First;
        shown.Position = shown.Entity.IsNull ? default : world.Get<LocalTransform>(shown.Entity).Position;

        var replayed = predicted.TicksSince(snapshotTick);
        var statistics = client.Statistics;
        statistics.Replays++;
        statistics.ReplayedTicks += replayed;
        statistics.LongestReplay = Math.Max(statistics.LongestReplay, replayed);
    }

    void CompareWithShown()
    {
        compareAt = default;
        corrections.Measure();
        if (!world.TryGet(shown.Entity, out LocalTransform now))
            return;

        client.Statistics.OwnReplays++;
        if (Vector3.Distance(now.Position, shown.Position) > NetworkStatistics.NoticeableCorrection)
            client.Statistics.OwnCorrections++;
    }

    void BeginTick()
    {
        current = current.Add(1);
        var flags = NetworkTimeFlags.InPredictionLoop;
        if (isFirst)
            flags |= NetworkTimeFlags.FirstPredictionTick;
        if (current == target)
            flags |= NetworkTimeFlags.FinalPredictionTick | NetworkTimeFlags.FinalFullPredictionTick;
        if (current.IsNewerThan(predicted))
        {
            flags |= NetworkTimeFlags.FirstTimeFullyPredicting;
            predicted = current;
        }

        isFirst = false;
        if (ownPlayer.First is { IsNull: false } own)
            commands.Fill(world, own, current);

        var step = world.Singleton<TickRate>().Step;
        ref var time = ref world.Singleton<NetworkTime>();
        time.ServerTick = time.InputTargetTick = time.InterpolationTick = current;
        time.ServerTickFraction = 1;
        time.SimulationStepBatchSize = 1;
        time.ElapsedNetworkTime = current.Index * (double)step;
        time.Flags = flags;

        // Each tick has its time on the clock of the frames, so that frames know how far they are past it.
        world.Time = new WorldTime(frameTime.Elapsed - (Position - current.Index) * step, step);
    }

    void EndFrame()
    {
        world.Time = frameTime;
        corrections.Fade(frameTime.Delta);
        ref var time = ref world.Singleton<NetworkTime>();
        time.Flags = 0;
        if (!Commanded.IsValid)
            return;
        time.ServerTickFraction = isFirst ? (float)(Position % 1) : 1;
        time.InputTargetTick = Commanded.Add(1);
    }
}
