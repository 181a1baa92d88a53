using System.Numerics;

namespace Engine.Rendering;

public enum TextureFilter { Smooth, Sharp }

/// <summary>A picture in memory: four bytes a pixel (R, G, B, A), top row first. What draws it keeps a copy until
/// <see cref="Version"/> changes.</summary>
public class Texture(string name, int width, int height, byte[]? pixels = null)
{
    public string Name { get; } = name;
    public int Width { get; protected set; } = width;
    public int Height { get; protected set; } = height;
    public byte[]? Pixels { get; private set; } = pixels;
    public TextureFilter Filter { get; init; }
    public bool Repeats { get; init; }
    public int Version { get; private set; }
    public Vector2 Size => new(Width, Height);

    public void Touch() => Version++;

    public void Replace(int width, int height, byte[] pixels)
    {
        (Width, Height, Pixels) = (width, height, pixels);
        Touch();
    }
}

/// <summary>A texture that cameras draw into.</summary>
public sealed class RenderTexture(string name, int width, int height) : Texture(name, width, height)
{
    public void Resize(int width, int height)
    {
        if (width == Width && height == Height) return;
        (Width, Height) = (width, height);
        Touch();
    }
}

/// <summary>A part of a texture, in pixels, with the borders (left, bottom, right, top) that keep their size when it is
/// stretched.</summary>
public sealed class Sprite(Texture texture, Vector2 position, Vector2 size, Vector4 border = default)
{
    public Sprite(Texture texture) : this(texture, Vector2.Zero, texture.Size) { }

    public string Name { get; init; } = texture.Name;
    public Texture Texture { get; } = texture;
    public Vector2 Position { get; } = position;
    public Vector2 Size { get; } = size;
    public Vector4 Border { get; } = border;
}

/// <summary>Sprites that belong together, in the order of their names.</summary>
public sealed record SpriteAtlas(string Name, IReadOnlyList<Sprite> Sprites)
{
    public Sprite? this[string name] => Sprites.FirstOrDefault(sprite => sprite.Name == name);
}
