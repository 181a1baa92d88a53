using System.Numerics;
using Engine.Entities;
using Engine.Transforms;

namespace Engine.Netcode;

/// <summary>On a client, whenever the world has been set to a snapshot and before the ticks after it are replayed: for what follows
/// from the state that travels.</summary>
[RunsIn(WorldKind.Client), NeedsConnection]
public sealed class AfterRollbackGroup : RootGroup;

/// <summary>The ticks of a client's frame. When a snapshot has come, the whole world goes back to its tick and the ticks since then are
/// run again; then come the new ones that the clock asks for.</summary>
sealed class PredictedTicks : IRateManager
{
    /// <summary>Ticks that the prediction is ahead of the newest snapshot at most.</summary>
    const int MaxAhead = 60;

    /// <summary>Share by which the ticks run slower or faster while their distance from the commands changes.</summary>
    const double SpeedChange = 0.05;

    readonly World world;
    readonly NetworkClient client;
    readonly CommandClock clock;
    readonly CommandLog commands;
    readonly Query steered;
    readonly Corrections corrections;

    WorldTime frameTime;
    bool isInFrame,
        isFirst;

    /// <summary>Ticks by which the world is behind the commands now. It glides towards the latency that is asked for.</summary>
    double latency;

    /// <summary>The tick that the world stands at, the last one of this frame, and the newest that has ever run.</summary>
    NetworkTick current,
        target,
        predicted;

    /// <summary>The tick at which a replay can be compared with what was shown, and where the player was then.</summary>
    NetworkTick compareAt;
    (Entity Entity, Vector3 Position) shown;

    public PredictedTicks(World world, NetworkClient client, CommandClock clock, CommandLog commands)
    {
        this.world = world;
        this.client = client;
        this.clock = clock;
        this.commands = commands;
        steered = world.Query().All<OwnedLocally, Predicted, LocalTransform>().All(client.Protocol.Command.Component);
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

    /// <summary>The newest tick whose command is settled.</summary>
    public NetworkTick Commanded { get; private set; }

    /// <summary>Where the world should be, in ticks with the fraction.</summary>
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

    /// <summary>What was gathered in this frame counts for all ticks that have come due in it.</summary>
    void SettleCommands(NetworkTick due)
    {
        var count = Commanded.IsValid ? Math.Min(due.TicksSince(Commanded), CommandLog.MaxSent) : 1;
        if (count > 0)
            commands.Take(
                world,
                steered.First,
                world.Singleton<NetworkTime>().InputTargetTick,
                due.Add(1 - count),
                due
            );
        Commanded = due;
    }

    void GoBackTo(Snapshot snapshot)
    {
        // It was sent for a level that this client has left since.
        if (snapshot.Level != 0 && snapshot.Level != client.Replicas.Level)
            return;

        var tick = Applied = snapshot.Tick;
        var isJump = !predicted.IsValid || tick.IsNewerThan(predicted) || predicted.IsNewerThan(target);
        if (isJump)
            predicted = current = snapshot.Level == 0 ? target : tick;
        else if (snapshot.Level != 0)
            RememberShown(tick);

        // Without a level there is nothing that a replay would put right.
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
        shown.Entity = steered.First;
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
        if (steered.First is { IsNull: false } own)
            commands.Fill(world, own, current);

        var step = world.Singleton<TickRate>().Step;
        ref var time = ref world.Singleton<NetworkTime>();
        time.ServerTick = time.InputTargetTick = time.InterpolationTick = current;
        time.ServerTickFraction = 1;
        time.SimulationStepBatchSize = 1;
        time.ElapsedNetworkTime = current.Index * (double)step;
        time.Flags = flags;

        // A tick has its moment on the clock of the frames, so that these can tell how far they are past it.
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
