namespace Pexa.Common.Character;

/// <summary>The two parts of a character's velocity. The state sets the kinematic part for as long as it lasts; pushes,
/// jumps and gravity add up in the dynamic part. The body moves by their sum.</summary>
[Sync]
public struct KinematicAndDynamicMovement : IComponent
{
    [Sync]
    public Vector3 KinematicVelocity;

    [Sync]
    public Vector3 DynamicVelocity;

    public readonly Vector3 DesiredVelocity => KinematicVelocity + DynamicVelocity;
}
