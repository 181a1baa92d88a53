namespace Pexa.Client.Network;

/// <summary>Sets how early commands are to be at the server. Where a forced delay of the input is longer than the round trip, the rest
/// of it is slack for free.</summary>
[RunsIn(WorldKind.Client), NeedsConnection]
[InGroup<SimulationGroup>]
[Before<PredictedGroup>]
public sealed class DynamicCommandSlack : SystemBase
{
    /// <summary>Seconds until the measured round trip is trusted.</summary>
    const double Settling = 3;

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
            : Elapsed - _startTime < Settling ? latency + 1
            : latency + 2 - roundTrip;
    }
}
