/*
 * Measures how long a frame spends on simulation and gathers figures about the connection. One
 * pair of systems brackets the simulation group and another the predicted fixed-step group, and
 * each pair shares a stopwatch in the static NetworkDebugData. NetworkDebugSystem, in the
 * presentation group, adds the values that come from the world's singletons. The setters are
 * internal, so code outside the assembly can only read.
 */
using System.Diagnostics;
using Pexa.Common;

namespace Pexa.Client.Debugging;

/// <summary>Timings, in milliseconds, and counters of the latest frame of the match that is drawn. The process has one
/// set.</summary>
public static class NetworkDebugData
{
    public static float RTT { get; internal set; }
    public static float SimTime { get; internal set; }

    /// <summary>Duration of the last simulated tick.</summary>
    public static float PredictTime { get; internal set; }

    /// <summary>Number of ticks that the frame simulated, new and replayed.</summary>
    public static int ReSimCount { get; internal set; }
    public static uint EntityCount { get; internal set; }
    public static int CommandAge { get; internal set; }
    public static int InputDelay { get; internal set; }
    public static int TargetCommandSlack { get; internal set; }

    /// <summary>Whether the frame simulated more ticks than the connection explains.</summary>
    public static bool ResimBroken { get; internal set; }

    /// <summary>
    /// The stopwatches are never stopped. A start system restarts one and the matching end system
    /// reads it while it runs, so a reading is only right if the start system ran first in the same
    /// pass.
    /// </summary>
    internal static Stopwatch SimulationSystemGroupStopWatch { get; } = new();
    internal static Stopwatch PredictedFixedStepSimulationSystemGroupStopWatch { get; } = new();
}

/// <summary>
/// Placed before NetworkReceiveSystem so that the work of receiving counts towards SimTime.
/// </summary>
[RunsIn(WorldKind.Presentation)]
[InGroup<SimulationGroup>(First = true)]
[Before<NetworkReceiveSystem>]
public sealed class SimulationSystemGroupStartPerformanceSystem : SystemBase
{
    protected override void OnUpdate()
    {
        NetworkDebugData.SimulationSystemGroupStopWatch.Restart();
        // Cleared before the ticks of the frame are counted, so a frame without a tick leaves 0.
        // PredictTime isn't cleared and then keeps its earlier value.
        NetworkDebugData.ReSimCount = 0;
    }
}

/// <summary>
/// Placed after the command buffer system so that SimTime includes the playback of its commands.
/// </summary>
[RunsIn(WorldKind.Presentation)]
[InGroup<SimulationGroup>(Last = true)]
[After<EndSimulationCommandBufferSystem>]
public sealed class SimulationSystemGroupEndPerformanceSystem : SystemBase
{
    protected override void OnUpdate() =>
        NetworkDebugData.SimTime = (float)NetworkDebugData.SimulationSystemGroupStopWatch.Elapsed.TotalMilliseconds;
}

[RunsIn(WorldKind.Presentation)]
[InGroup<PredictedFixedStepGroup>(First = true)]
[Before<PhysicsGroup>]
public sealed class SimulationFixedSystemGroupStartPerformanceSystem : SystemBase
{
    protected override void OnUpdate() => NetworkDebugData.PredictedFixedStepSimulationSystemGroupStopWatch.Restart();
}

[RunsIn(WorldKind.Presentation)]
[InGroup<EndPredictedFixedStepSimulationSystemGroup>(Last = true)]
[After<EndPredictedFixedStepSimulationCommandBufferSystem>]
public sealed class SimulationFixedSystemGroupEndPerformanceSystem : SystemBase
{
    protected override void OnUpdate()
    {
        // Runs once per simulated tick. A frame that replays 4 ticks and adds a new one ends with
        // 5, while PredictTime is overwritten each time and holds the duration of the fifth.
        NetworkDebugData.ReSimCount++;
        NetworkDebugData.PredictTime = (float)
            NetworkDebugData.PredictedFixedStepSimulationSystemGroupStopWatch.Elapsed.TotalMilliseconds;
    }
}

[RunsIn(WorldKind.Presentation), NeedsConnection]
[InGroup<PresentationGroup>]
public sealed class NetworkDebugSystem : SystemBase
{
    protected override void OnCreate()
    {
        // OnUpdate reads these three singletons without a check, so it must not run before they
        // exist.
        Require<NetworkSnapshotAck>();
        Require<ClientTickRate>();
        Require<TickRate>();
    }

    protected override void OnUpdate()
    {
        var ack = World.Singleton<NetworkSnapshotAck>();
        var client = World.Singleton<ClientTickRate>();
        // Rounded to whole milliseconds, 48.6 to 49 for example, so the cast to long in
        // NetworkDebugDataUi drops nothing.
        NetworkDebugData.RTT = MathF.Round(ack.EstimatedRtt);
        NetworkDebugData.CommandAge = ack.ServerCommandAge;
        NetworkDebugData.InputDelay = client.ForcedInputLatencyTicks;
        NetworkDebugData.TargetCommandSlack = client.TargetCommandSlack;
        NetworkDebugData.EntityCount = (uint)World.EntityCount;
        var explained = (long)MathF.Ceiling(ack.EstimatedRtt / World.Singleton<TickRate>().SimulationTickRate) - 3;
        NetworkDebugData.ResimBroken = NetworkDebugData.ReSimCount > client.TargetCommandSlack + explained;
    }
}
