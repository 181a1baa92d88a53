/*
 * Destroys the characters that this frame's requests name, at the end of the simulation but before
 * SimulationRequestClearSystem runs.
 */
namespace Pexa.Common.Character.Systems;

[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<SimulationGroup>(Last = true)]
[After<EndSimulationCommandBufferSystem>]
[Before<SimulationRequestClearSystem>]
public sealed class DestroyCharacterSystem : SystemBase
{
    protected override void OnCreate()
    {
        Require<WorldContext>();
        Require<DestroyCharacterRequest>();
    }

    protected override void OnUpdate()
    {
        // Destroying entities changes the world, so the loop runs over a copy.
        using var requests = Query<DestroyCharacterRequest>().Copy();
        foreach (var request in requests)
            World.Destroy(World.Get<DestroyCharacterRequest>(request).Character);
    }
}
