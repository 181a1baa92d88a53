namespace Pexa.Common.Character;

public enum HitBoxType
{
    Head,
    Body,
    Legs,
}

/// <summary>On each collider of a character that attacks can hit: the part of the body that the collider stands
/// for.</summary>
public struct HitBox : IComponent
{
    public HitBoxType Type;
}
