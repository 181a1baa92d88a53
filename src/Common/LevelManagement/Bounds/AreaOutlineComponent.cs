using Engine.Rendering;

namespace Pexa.Common.LevelManagement.Bounds;

/// <summary>On a character: the latest wish to see its outline. A wish counts for the tick that it names.</summary>
public struct AreaOutlineComponent : IComponent
{
    public bool IsVisableInLastUpdate;
    public NetworkTick LastTick;
    public Color Color;
}

/// <summary>A part of the level in which characters see each other's outlines.</summary>
public struct AreaOutlineZone : IComponent
{
    public BoundCollider Bound;
    public Color Color;
}

/// <summary>Leaves an <see cref="AreaOutlineZone"/> around its place for some seconds.</summary>
public struct TemporaryOutlineZone : IComponent
{
    public BoundCollider Bound;
    public float Time;
    public Color Color;
}

/// <summary>On an area that ends after this tick.</summary>
public struct ZoneDestroyTag : IComponent
{
    public NetworkTick EndTick;
}
