namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>For debugging: the target velocity of the last tick of running on the ground.</summary>
public struct LocomotionDebugComponent : IComponent
{
    public Vector3 TargetVelocity;
    public bool AgainstWall;
}
