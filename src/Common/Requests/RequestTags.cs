namespace Pexa.Common.Requests;

/// <summary>On a request that is destroyed at the end of the frame, whether it was handled or not.</summary>
public struct SimulationRequestTag : IComponent;

/// <summary>On a request that is destroyed at the end of the tick, whether it was handled or not.</summary>
public struct PredictedSimulationRequestTag : IComponent;

/// <summary>The source and the target of a request, by identity.</summary>
public struct RequestIdentityPair(Identity source, Identity target) : IComponent
{
    public Identity Source = source;
    public Identity Target = target;
}

/// <summary>The source and the target of a request, by entity.</summary>
public struct RequestEntityPair(Entity source, Entity target) : IComponent
{
    public Entity Source = source;
    public Entity Target = target;
}
