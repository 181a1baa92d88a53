using Engine.Rendering;

namespace Pexa.Common.LevelManagement;

/// <summary>On a scene: what colours its shadows have, from full shade to full light.</summary>
public sealed class ShadowColors(Color[] colors) : IComponent
{
    const int Width = 64;

    /// <summary>All of them in a row, running into each other.</summary>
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
                        var at = x * (colors.Length - 1f) / (Width - 1);
                        var color = Color.Lerp(
                            colors[(int)at],
                            colors[Math.Min((int)at + 1, colors.Length - 1)],
                            at % 1
                        );
                        return new[] { color.R, color.G, color.B, 1 }.Select(part => (byte)MathF.Round(part * 255));
                    }),
            ]
        );
}
