namespace Pexa.Common.Requests.Systems;

/// <summary>Destroys the requests of the tick, whether they were handled or not.</summary>
[InGroup<PredictedRequestSystemGroup>(Last = true)]
public sealed class PredictedRequestClearSystem : SystemBase
{
    protected override void OnCreate() => Require<PredictedSimulationRequestTag>();

    protected override void OnUpdate() => Query<PredictedSimulationRequestTag>().DestroyAll();
}

/// <summary>Destroys the requests of the frame, whether they were handled or not.</summary>
[InGroup<SimulationGroup>(Last = true)]
[After<EndSimulationCommandBufferSystem>]
public sealed class SimulationRequestClearSystem : SystemBase
{
    protected override void OnCreate() => Require<SimulationRequestTag>();

    protected override void OnUpdate() => Query<SimulationRequestTag>().DestroyAll();
}
