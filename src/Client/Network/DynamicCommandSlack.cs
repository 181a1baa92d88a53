namespace Pexa.Client.Network;

/// <summary>Sets how many ticks early commands should reach the server. If the forced input delay is longer than the
/// round trip, the rest of it becomes slack at no cost.</summary>
[RunsIn(WorldKind.Client), NeedsConnection]
[InGroup<SimulationGroup>]
[Before<PredictedGroup>]
public sealed class DynamicCommandSlack : SystemBase
{
    /// <summary>Seconds until the measured round trip is reliable.</summary>
    const double MeasuringTime = 3;

    double _startTime;

    protected override void OnCreate()
    {
        Require<TickRate>();
        Require<NetworkSnapshotAck>();
        Require<ClientTickRate>();
    }

    protected override void OnStartRunning() => _startTime = Elapsed;

    protected override void OnUpdate()
    {
        var roundTrip =
            (
                (int)World.Singleton<NetworkSnapshotAck>().EstimatedRtt * World.Singleton<TickRate>().SimulationTickRate
                + 999
            ) / 1000;
        ref var client = ref World.Singleton<ClientTickRate>();
        var latency = client.ForcedInputLatencyTicks;
        client.TargetCommandSlack =
            latency < roundTrip ? 1
            : Elapsed - _startTime < MeasuringTime ? latency + 1
            : latency + 2 - roundTrip;
    }
}
