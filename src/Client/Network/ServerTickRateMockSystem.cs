namespace Pexa.Client.Network;

/// <summary>While the flow has it switched on, between two rounds, ticks go on at the simulation's rate whether snapshots come or not.
/// The next one that does sets the clock anew.</summary>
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
