using Engine.Rendering;

namespace Pexa.Common.Items;

/// <summary>On a part of an item's visual, or on a hero's slot: while it is switched on, it draws a ribbon behind it.</summary>
public struct ItemRibbon : IComponent
{
    public Color Color;
    public float Width;
}
