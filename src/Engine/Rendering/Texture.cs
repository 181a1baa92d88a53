using System.Numerics;

namespace Engine.Rendering;

public enum TextureFilter
{
    Smooth,
    Sharp,
}

/// <summary>A picture in memory: four bytes per pixel (R, G, B, A), with the top row first. The renderer keeps a copy
/// until <see cref="Version"/> changes.</summary>
public class Texture(string name, int width, int height, byte[]? pixels = null)
{
    public string Name { get; } = name;
    public int Width { get; protected set; } = width;
    public int Height { get; protected set; } = height;
    public byte[]? Pixels { get; private set; } = pixels;
    public TextureFilter Filter { get; init; }
    public bool Repeats { get; init; }

    /// <summary>When true, smaller versions of the texture are made, so that it doesn't flicker when it is shown
    /// small.</summary>
    public bool HasMips { get; init; } = true;

    public int Version { get; private set; }
    public Vector2 Size => new(Width, Height);

    public void Touch() => Version++;

    public void Replace(int width, int height, byte[] pixels)
    {
        Width = width;
        Height = height;
        Pixels = pixels;
        Touch();
    }
}

/// <summary>A texture that cameras draw into.</summary>
public sealed class RenderTexture(string name, int width, int height) : Texture(name, width, height)
{
    /// <summary>Set it to 0 for a texture that is only copied or blurred into. Any other number gives it a depth of 24
    /// bits.</summary>
    public int DepthBits { get; init; } = 24;

    /// <summary>Samples per pixel. Above 1, the edges of what cameras draw are smooth.</summary>
    public int Samples { get; init; } = 1;

    /// <summary>Set for a texture that a camera draws into once. Its depth and samples are freed after that, and
    /// smaller versions are made.</summary>
    public bool IsDrawnOnce { get; init; }

    /// <summary>Grows whenever something draws into the texture.</summary>
    public int Drawings { get; private set; }

    public void CountDrawing() => Drawings++;

    /// <summary>Frees the picture and its memory. When something draws into the texture again, they are created
    /// anew.</summary>
    public void Release() => Touch();

    public void Resize(int width, int height)
    {
        if (width == Width && height == Height)
            return;
        Width = width;
        Height = height;
        Touch();
    }
}

/// <summary>A part of a texture, in pixels. Its borders (left, bottom, right, top) keep their size when the sprite is
/// stretched.</summary>
public sealed class Sprite(Texture texture, Vector2 position, Vector2 size, Vector4 border = default)
{
    public Sprite(Texture texture)
        : this(texture, Vector2.Zero, texture.Size) { }

    public string Name { get; init; } = texture.Name;
    public Texture Texture { get; } = texture;
    public Vector2 Position { get; } = position;
    public Vector2 Size { get; } = size;
    public Vector4 Border { get; } = border;

    /// <summary>The point that stays fixed while frames of different sizes follow each other, in pixels from the lower
    /// left.</summary>
    public Vector2 Pivot { get; init; } = size / 2;

    /// <summary>Rectangles that cover everything visible: left, top, right and bottom of each, as shares of the
    /// sprite.</summary>
    public IReadOnlyList<Vector4> Mesh => field ??= [.. Bands()];

    IEnumerable<Vector4> Bands()
    {
        // Texture filtering reads a little beyond what is painted, so the rectangles need a margin.
        const int count = 8,
            margin = 2;
        if (Texture.Pixels is not { } pixels)
        {
            yield return new Vector4(0, 0, 1, 1);
            yield break;
        }
        var width = (int)Size.X;
        var height = (int)Size.Y;
        for (var band = 0; band < count; band++)
        {
            var top = band * height / count;
            var bottom = (band + 1) * height / count;
            var left = width;
            var right = -1;
            for (var y = Math.Max(0, top - margin); y < Math.Min(height, bottom + margin); y++)
            for (var x = 0; x < width; x++)
                if (pixels[(((int)Position.Y + y) * Texture.Width + (int)Position.X + x) * 4 + 3] != 0)
                {
                    left = Math.Min(left, x);
                    right = Math.Max(right, x);
                }
            if (right >= left && bottom > top)
                yield return new Vector4(Math.Max(0, left - margin), top, Math.Min(width, right + 1 + margin), bottom)
                    / new Vector4(width, height, width, height);
        }
    }
}

/// <summary>Sprites that belong together, sorted by name.</summary>
public sealed record SpriteAtlas(string Name, IReadOnlyList<Sprite> Sprites)
{
    public Sprite? this[string name] => Sprites.FirstOrDefault(sprite => sprite.Name == name);
}
