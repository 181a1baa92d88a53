namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Results of the last tick of running on the ground.</summary>
[RollsBack]
public struct LocomotionComponent : IComponent
{
    public Vector3 LocalCoordinatesVelocity;
    public Vector3 CachedRelativeVelocity;

    /// <summary>Degrees about the vertical from the present velocity to the target velocity.</summary>
    public float DirDiffInputToVelocity;
}
