namespace Pexa.Client.Network;

/// <summary>Lets ticks go on at the simulation's rate between two rounds, even while no snapshots come. The next
/// snapshot sets the clock again. The client's flow enables and disables this system.</summary>
[RunsIn(WorldKind.Client), NeedsConnection]
[InGroup<SimulationGroup>]
[Before<PredictedGroup>]
public sealed class ServerTickRateMockSystem : SystemBase
{
    NetworkClient Client => (NetworkClient)World.Singleton<NetworkEnd>();

    protected override void OnCreate() => Enabled = false;

    protected override void OnUpdate() => Client.RunsFree = true;

    protected override void OnStopRunning() => Client.RunsFree = false;
}
