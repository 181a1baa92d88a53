namespace Pexa.Common.Palette;

/// <summary>The colours (red, green, blue, alpha) that skins pick from.</summary>
public sealed class Palette(Vector4[] colors)
{
    public readonly Vector4[] Colors = colors;

    /// <summary>Counts from 1; 0 and what lies beyond the list stand for no colour: transparent black.</summary>
    public Vector4 GetColorByIndex(uint colorIdx) =>
        colorIdx - 1 < (uint)Colors.Length ? Colors[colorIdx - 1] : default;
}

public struct PaletteComponent : IComponent
{
    public Palette Palette;
}

/// <summary>The palette as it is authored.</summary>
public sealed class PaletteSo
{
    public Vector4[] Colors { get; init; } = [];

    public Palette Bake() => new(Colors);
}
