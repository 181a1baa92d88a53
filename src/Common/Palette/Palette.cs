namespace Pexa.Common.Palette;

/// <summary>The colours (red, green, blue, alpha) that skins can use.</summary>
public sealed class Palette(Vector4[] colors)
{
    public readonly Vector4[] Colors = colors;

    /// <summary>Returns a colour by its index, which counts from 1. For 0 and unknown indices, it is transparent
    /// black.</summary>
    public Vector4 GetColorByIndex(uint colorIdx) =>
        colorIdx - 1 < (uint)Colors.Length ? Colors[colorIdx - 1] : default;
}

public struct PaletteComponent : IComponent
{
    public Palette Palette;
}

/// <summary>The palette in its authored form.</summary>
public sealed class PaletteSo
{
    public Vector4[] Colors { get; init; } = [];

    public Palette Bake() => new(Colors);
}
