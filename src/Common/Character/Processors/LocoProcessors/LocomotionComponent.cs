namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>What ground running worked out in its last tick.</summary>
[RollsBack]
public struct LocomotionComponent : IComponent
{
    public Vector3 LocalCoordinatesVelocity;
    public Vector3 CachedRelativeVelocity;

    /// <summary>Degrees from the velocity to the one that is wanted, about the vertical.</summary>
    public float DirDiffInputToVelocity;
}
