namespace Pexa.Common.Character;

/// <summary>The two parts of a character's velocity: what a state imposes for as long as it lasts, and what pushes,
/// jumps and gravity have added up. The body moves by their sum.</summary>
[Sync]
public struct KinematicAndDynamicMovement : IComponent
{
    [Sync]
    public Vector3 KinematicVelocity;

    [Sync]
    public Vector3 DynamicVelocity;

    public readonly Vector3 DesiredVelocity => KinematicVelocity + DynamicVelocity;
}
