namespace Pexa.Common.Requests;

/// <summary>On a request that is destroyed at the end of the frame, acted on or not.</summary>
public struct SimulationRequestTag : IComponent;

/// <summary>On a request that is destroyed at the end of the tick, acted on or not.</summary>
public struct PredictedSimulationRequestTag : IComponent;

/// <summary>Who asks and about whom, by identity.</summary>
public struct RequestIdentityPair(Identity source, Identity target) : IComponent
{
    public Identity Source = source;
    public Identity Target = target;
}

/// <summary>Who asks and about whom, by entity.</summary>
public struct RequestEntityPair(Entity source, Entity target) : IComponent
{
    public Entity Source = source;
    public Entity Target = target;
}
