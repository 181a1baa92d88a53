using System.Numerics;
using Engine.Rendering;

namespace Pexa.App.Hud;

/// <summary>Covers the picture while there is nothing to see yet, with the name of what comes. It looks at no world, and so goes on
/// moving while one is being made.</summary>
sealed class Curtain(Overlay overlay)
{
    /// <summary>Seconds that it takes to fall.</summary>
    public const float Falls = 0.5f;

    double last;
    float shut = 1,
        beat;

    /// <summary>Wished for; see <see cref="HidesAll"/> for how far it is.</summary>
    public bool IsClosed { get; set; } = true;

    /// <summary>Without words it only falls.</summary>
    public string Title { get; set; } = "Pexa";
    public string Rule { get; set; } = "Get ready...";
    public int Players { get; set; }

    public bool HidesAll => IsClosed && shut >= 1;
    public bool IsMoving => shut < 1;

    public void Draw(double now)
    {
        var delta = Math.Min(0.1f, (float)(now - last));
        last = now;
        beat += delta * 60;
        shut = Math.Clamp(shut + (IsClosed ? delta : -delta) * 2.2f, 0, 1);
        if (shut <= 0)
            return;
        const int Strips = 8;
        var size = overlay.Size;
        var width = size.X / Strips;
        for (var i = 0; i < Strips; i++)
        {
            var fallen = HudPaint.Ease(shut * 1.7f - i * 0.1f);
            overlay.Box(
                new Vector2(i * width - 1, -40 - (1 - fallen) * (size.Y + 90)),
                new Vector2(width + 2, size.Y + 80),
                i % 2 == 0 ? Color.Hex("#5a4bff") : Color.Hex("#6c5cff"),
                36
            );
        }
        if (shut >= 0.75f && Title.Length > 0)
            DrawCard(size, (shut - 0.75f) * 4);
    }

    void DrawCard(Vector2 size, float alpha)
    {
        DrawToys(size, alpha * 0.16f);
        var middle = size / 2;
        overlay.Word(
            Title.ToUpperInvariant(),
            middle + new Vector2(0, -60 + MathF.Sin(beat * 0.06f) * 6),
            92,
            HudPaint.Sun,
            alpha: alpha
        );
        overlay.Word(Rule, middle + new Vector2(0, 24), 32, HudPaint.Paper, alpha: alpha);
        for (var i = 0; i < 12; i++)
        {
            var isThere = i < Players;
            overlay.Disc(
                middle + new Vector2((i - 5.5f) * 42, 110 + (isThere ? MathF.Sin(beat * 0.12f + i * 0.7f) * 6 : 0)),
                new Vector2(isThere ? 30 : 18),
                isThere ? HudPaint.Heroes[i].WithAlpha(alpha) : HudPaint.Ink.WithAlpha(alpha * 0.4f),
                isThere ? 3 : 0,
                HudPaint.Ink.WithAlpha(alpha)
            );
        }
    }

    /// <summary>What the game is about drifts by behind the title, row by row to the one side and to the other.</summary>
    void DrawToys(Vector2 size, float alpha)
    {
        const float Step = 190;
        ReadOnlySpan<HudIcon> toys = [HudIcon.Crown, HudIcon.Bonk, HudIcon.Flag, HudIcon.Skull, HudIcon.Tick];
        var columns = (int)(size.X / Step) + 3;
        for (var row = 0; row * Step < size.Y + Step; row++)
        for (var column = 0; column < columns; column++)
        {
            var x = (column * Step + beat * (row % 2 == 0 ? 0.9f : -0.9f)) % (columns * Step);
            var at = new Vector2((x < 0 ? x + columns * Step : x) - Step, (row + 0.4f) * Step);
            overlay.Icon(
                toys[(row * 2 + column) % toys.Length],
                at,
                84,
                Color.White.WithAlpha(alpha),
                MathF.Sin(beat * 0.03f + column + row) * 0.3f
            );
        }
    }
}
