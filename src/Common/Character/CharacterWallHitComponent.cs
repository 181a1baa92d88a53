namespace Pexa.Common.Character;

/// <summary>The last wall that the character ran into, and the turn that follows from it.</summary>
[Sync, RollsBack]
public struct CharacterWallHitComponent : IComponent
{
    /// <summary>Contacts of the tick that touched another character: contact i sets bit i modulo 32.</summary>
    [Sync]
    public int BiteIndex;

    /// <summary>Degrees from the character's back to the wall's normal, from 0 to below 360.</summary>
    [Sync(Quantization = 1000)]
    public float HitAngle;

    /// <summary>The horizontal part of the wall's normal, not normalised.</summary>
    [Sync]
    public Vector3 Normal;

    [Sync]
    public NetworkTick EndTick;

    [Sync(Quantization = 1000)]
    public float AngleInTick;
    public NetworkTick ExitTick;
}
