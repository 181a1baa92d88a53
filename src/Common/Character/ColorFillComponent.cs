namespace Pexa.Common.Character;

/// <summary>The colour effect that plays on a character. All but its start and preset is worked out by the client's
/// presentation.</summary>
[Sync]
public struct ColorFillComponent : IComponent
{
    public bool Updated;

    [Sync]
    public NetworkTick StartTick;

    [Sync]
    public int Hash;
    public float Alpha;
    public float FresnelPower;
    public float FresnelMultiplier;
    public Vector4 FresnelColor;
    public Vector4 Color;
}
