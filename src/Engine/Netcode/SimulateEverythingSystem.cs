using Engine.Entities;

namespace Engine.Netcode;

/// <summary>Who sat out some ticks takes part in the rest of the frame again.</summary>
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
