namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>For tools: what ground running aimed at in its last tick.</summary>
public struct LocomotionDebugComponent : IComponent
{
    public Vector3 TargetVelocity;
    public bool AgainstWall;
}
