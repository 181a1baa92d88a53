using Engine.Rendering;

namespace Pexa.Common.LevelManagement.Bounds;

/// <summary>On a character: the latest request to show the character's outline. It is valid for the tick that it
/// names.</summary>
public struct AreaOutlineComponent : IComponent
{
    public bool IsVisableInLastUpdate;
    public NetworkTick LastTick;
    public Color Color;
}

/// <summary>A zone of the level in which characters see each other's outlines.</summary>
public struct AreaOutlineZone : IComponent
{
    public BoundCollider Bound;
    public Color Color;
}

/// <summary>Creates an <see cref="AreaOutlineZone"/> around its position for some seconds.</summary>
public struct TemporaryOutlineZone : IComponent
{
    public BoundCollider Bound;
    public float Time;
    public Color Color;
}

/// <summary>On a zone that is removed after this tick.</summary>
public struct ZoneDestroyTag : IComponent
{
    public NetworkTick EndTick;
}
