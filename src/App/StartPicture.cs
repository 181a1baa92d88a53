using System.Diagnostics;
using System.Numerics;
using Engine.Desktop;
using Engine.Rendering;

namespace Pexa.App;

/// <summary>The first picture that a player sees: the name of the game on toy blocks, and a bar that moves while the
/// session is built. The blocks lie where the loading screen will show them. Only boxes are painted, because fonts,
/// views and services take most of a start to load.</summary>
sealed class StartPicture(Window window)
{
    const int MillisecondsBetweenPictures = 80;
    const float Horizon = 460;
    const int SkyStripes = 92;
    const float StrokeWidth = 27;
    const float OutlineWidth = 7;

    static readonly Color Ink = Color.Hex("#1c1b4a");

    /// <summary>A block with its letter. The strokes of the letter lead from point to point, and a new stroke begins
    /// after each null.</summary>
    sealed record Block(Vector2 Offset, float Degrees, string Color, string Edge, params Vector2?[] Letter);

    static readonly Block[] Blocks =
    [
        new(
            new(-264, -8),
            -8,
            "#f9689c",
            "#a31650",
            [
                new(-26, 46),
                new(-26, -46),
                new(4, -46),
                new(17, -43),
                new(26, -34),
                new(29, -21),
                new(26, -8),
                new(17, 1),
                new(4, 4),
                new(-22, 4),
            ]
        ),
        new(
            new(-88, 8),
            5,
            "#ffbe2e",
            "#c96a00",
            [new(26, -46), new(-24, -46), new(-24, 46), new(26, 46), null, new(-20, 0), new(18, 0)]
        ),
        new(new(88, -12), -6, "#4cd86f", "#0d7f48", [new(-31, -46), new(31, 46), null, new(31, -46), new(-31, 46)]),
        new(
            new(264, 4),
            8,
            "#a478fa",
            "#4d20ad",
            [new(-35, 46), new(0, -46), new(35, 46), null, new(-20, 20), new(20, 20)]
        ),
    ];

    readonly RenderScene _picture = new();
    long _painted;

    /// <summary>Paints the picture at once, unless the last one is still fresh. So it can be called as often as
    /// something is done.</summary>
    /// <param name="progress">The part of the start that is done, from 0 to 1.</param>
    public void Show(float progress)
    {
        if (_painted != 0 && Stopwatch.GetElapsedTime(_painted).TotalMilliseconds < MillisecondsBetweenPictures)
            return;
        window.Answer();
        window.Fit(_picture);
        var overlay = _picture.Overlay;
        PaintBackground(overlay);
        foreach (var block in Blocks)
            PaintBlock(overlay, overlay.Size / 2 + new Vector2(0, -110) + block.Offset, block);
        PaintBar(overlay, progress);
        window.Draw(_picture, time: 0);
        window.Present();
        _picture.EndFrame(delta: 0);
        _painted = Stopwatch.GetTimestamp();
    }

    static void PaintBackground(Overlay overlay)
    {
        var high = Color.Hex("#1a5cf0");
        var low = Color.Hex("#74dcff");
        const float height = Horizon / SkyStripes;

        // Each stripe reaches below the next one, so that no seam shows between them.
        for (var i = 0; i < SkyStripes; i++)
        {
            var color = Color.Lerp(high, low, (float)i / (SkyStripes - 1));
            overlay.Box(new Vector2(-2, i * height - 1), new Vector2(overlay.Size.X + 4, height + 4), color);
        }
        overlay.Box(new Vector2(-2, Horizon), overlay.Size + new Vector2(4, 4 - Horizon), Color.Hex("#3f3bb5"));
    }

    static void PaintBlock(Overlay overlay, Vector2 middle, Block block)
    {
        var angle = block.Degrees * MathF.PI / 180;
        var turn = Matrix3x2.CreateRotation(angle) * Matrix3x2.CreateTranslation(middle);
        PaintSide(new Vector2(0, 18), block.Edge);
        PaintSide(Vector2.Zero, block.Color);
        PaintLetter(new Vector2(0, 6), OutlineWidth, Ink);
        PaintLetter(Vector2.Zero, OutlineWidth, Ink);
        PaintLetter(Vector2.Zero, 0, Color.White);

        void PaintSide(Vector2 offset, string color)
        {
            ref var box = ref AddBox(overlay, middle + offset, new Vector2(168, 166), angle, Color.Hex(color));
            box.Radius = 44;
            box.Border = 6;
            box.BorderColor = Ink;
        }

        void PaintLetter(Vector2 offset, float margin, Color color)
        {
            var width = StrokeWidth + margin * 2;
            for (var i = 1; i < block.Letter.Length; i++)
            {
                if (block.Letter[i - 1] is not { } from || block.Letter[i] is not { } to)
                    continue;
                var stroke = to - from;
                var center = Vector2.Transform((from + to) / 2, turn) + offset;
                var size = new Vector2(stroke.Length() + width, width);
                AddBox(overlay, center, size, angle + MathF.Atan2(stroke.Y, stroke.X), color).Radius = width / 2;
            }
        }
    }

    static void PaintBar(Overlay overlay, float progress)
    {
        var size = new Vector2(640, 40);
        var corner = new Vector2((overlay.Size.X - size.X) / 2, overlay.Size.Y - 96 - size.Y);
        overlay.Box(corner, size, Ink, radius: 20);
        var full = size - new Vector2(12, 12);
        var width = Math.Max(full.Y, full.X * progress);
        overlay.Box(corner + new Vector2(6, 6), full with { X = width }, Color.Hex("#4cd86f"), radius: 14);
    }

    static ref Overlay.Item AddBox(Overlay overlay, Vector2 center, Vector2 size, float angle, Color color)
    {
        ref var box = ref overlay.Add();
        box.Position = center - size / 2;
        box.Size = size;
        box.Angle = angle;
        box.Color = color;
        return ref box;
    }
}
