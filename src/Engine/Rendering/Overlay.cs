using System.Numerics;

namespace Engine.Rendering;

public enum TextAlign
{
    Left,
    Center,
    Right,
}

/// <summary>Flat shapes and texts over the picture. They are added anew in each frame, and drawn in that order.
/// Positions are points from the top left; <see cref="Size"/> is the size of the whole area.</summary>
public sealed class Overlay
{
    /// <summary>A textured quad, a box with round corners, or a line of text.</summary>
    public struct Item
    {
        public Vector2 Position,
            Size;
        public Color Color;
        public Texture? Texture;

        /// <summary>The part of the texture that is shown: left, top, width and height, each from 0 to 1.</summary>
        public Vector4 Source;
        public float Radius,
            Border,
            Angle;
        public Color BorderColor;
        public string? Text;
        public float TextSize;
        public TextAlign Align;
    }

    Item[] items = new Item[256];

    public int Count { get; private set; }
    public Vector2 Size { get; set; } = new(1280, 720);
    public ReadOnlySpan<Item> Items => items.AsSpan(0, Count);

    public ref Item Add()
    {
        if (Count == items.Length)
            Array.Resize(ref items, Count * 2);
        items[Count] = new Item { Color = Color.White, Source = new Vector4(0, 0, 1, 1) };
        return ref items[Count++];
    }

    public void Box(
        Vector2 position,
        Vector2 size,
        Color color,
        float radius = 0,
        float border = 0,
        Color borderColor = default
    )
    {
        ref var item = ref Add();
        item.Position = position;
        item.Size = size;
        item.Color = color;
        item.Radius = radius;
        item.Border = border;
        item.BorderColor = borderColor;
    }

    public void Picture(
        Texture texture,
        Vector2 position,
        Vector2 size,
        Color? color = null,
        Vector4? source = null,
        float angle = 0
    )
    {
        ref var item = ref Add();
        item.Texture = texture;
        item.Position = position;
        item.Size = size;
        item.Angle = angle;
        item.Color = color ?? Color.White;
        item.Source = source ?? item.Source;
    }

    /// <summary>Adds a line of text whose top is at the position. A border makes it readable over the scene.</summary>
    public void Text(
        string text,
        Vector2 position,
        float size,
        Color color,
        TextAlign align = TextAlign.Left,
        float border = 0,
        Color borderColor = default
    )
    {
        ref var item = ref Add();
        item.Text = text;
        item.Position = position;
        item.TextSize = size;
        item.Color = color;
        item.Align = align;
        item.Border = border;
        item.BorderColor = borderColor;
    }

    public void Clear() => Count = 0;
}
