using Engine.Rendering;

namespace Pexa.Common.Items;

/// <summary>On a part of an item's visual, or on a hero's view slot: draws a ribbon behind the entity while it is
/// enabled.</summary>
public struct ItemRibbon : IComponent
{
    public Color Color;
    public float Width;
}
