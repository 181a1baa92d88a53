using Engine.Entities;

namespace Engine.Netcode;

/// <summary>After the ticks of a frame, switches <see cref="Simulate"/> on again for entities that were left out of
/// some ticks.</summary>
[InGroup<SimulationGroup>]
[After<PredictedGroup>]
public sealed class SimulateEverythingSystem : SystemBase
{
    Query all = null!;

    protected override void OnCreate()
    {
        all = Query().Present<Simulate>();
        Require(Query().Off<Simulate>(), "someone who sat out a tick");
    }

    protected override void OnUpdate()
    {
        foreach (var row in all)
            row.SetEnabled<Simulate>(true);
    }
}
