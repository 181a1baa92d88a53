using Engine.Rendering;

namespace Pexa.Common.LevelManagement;

/// <summary>On a scene: the colours of its shadows, from full shade to full light.</summary>
public sealed class ShadowColors(Color[] colors) : IComponent
{
    const int Width = 64;

    /// <summary>Texture of one row, in which the colours blend into each other.</summary>
    public Texture Gradient { get; } =
        new(
            "shadow colours",
            Width,
            1,
            [
                .. Enumerable
                    .Range(0, Width)
                    .SelectMany(x =>
                    {
                        var position = x * (colors.Length - 1f) / (Width - 1);
                        var color = Color.Lerp(
                            colors[(int)position],
                            colors[Math.Min((int)position + 1, colors.Length - 1)],
                            position % 1
                        );
                        return new[] { color.R, color.G, color.B, 1 }.Select(part => (byte)MathF.Round(part * 255));
                    }),
            ]
        );
}
