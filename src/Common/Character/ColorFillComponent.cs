namespace Pexa.Common.Character;

/// <summary>The colour effect that plays on a character. The simulation sets only its start and preset; the client's
/// presentation works out the rest.</summary>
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
