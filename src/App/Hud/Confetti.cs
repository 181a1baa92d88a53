/*
 * Simulates and draws scraps of paper on an overlay. Burst throws a number of them at once, while
 * Rain sets a steady flow that Draw creates itself. Draw also moves the scraps and drops those
 * that have fallen out, so it has to be called once per frame with the time passed. Positions are
 * in overlay units, with y growing downwards.
 */
using System.Numerics;
using Engine.Maths;
using Engine.Rendering;

namespace Pexa.App.Hud;

/// <summary>Paper that rains over the picture.</summary>
sealed class Confetti
{
    record struct Scrap(Vector2 Position, Vector2 Speed, float Angle, float Spin, float Size, float Phase, Color Color);

    readonly List<Scrap> scraps = [];
    /// <summary>
    /// The fixed seed makes the same calls give the same scraps in each run.
    /// </summary>
    XorShift random = new(77);
    /// <summary>
    /// The part of a scrap left over between frames. Rain of 30 at 60 frames a second adds 0.5, so
    /// one falls in each second frame.
    /// </summary>
    float owed;

    /// <summary>Scraps a second that fall from above.</summary>
    public float Rain { get; set; }

    /// <summary>Two cannons from the lower corners.</summary>
    public void Burst(Vector2 size, int count = 120)
    {
        for (var i = 0; i < count; i++)
        {
            // Even scraps start in the right corner and fly left, odd ones the other way round.
            // The angle is 52 to 83 degrees above the horizontal.
            var side = i % 2 == 0 ? -1 : 1;
            var angle = random.NextFloat(0.9f, 1.45f);
            Add(
                new Vector2(size.X / 2 - side * size.X / 2, size.Y),
                new Vector2(MathF.Cos(angle) * side, -MathF.Sin(angle)) * random.NextFloat(500, 1150)
            );
        }
    }

    void Add(Vector2 position, Vector2 speed) =>
        scraps.Add(
            new Scrap(
                position,
                speed,
                random.NextFloat(0, 6),
                random.NextFloat(-6, 6),
                random.NextFloat(9, 18),
                random.NextFloat(0, 6),
                HudPaint.Heroes[random.NextInt(HudPaint.Heroes.Length)]
            )
        );

    public void Draw(Overlay overlay, float delta)
    {
        for (owed += Rain * delta; owed >= 1; owed--)
            Add(new Vector2(random.NextFloat(0, overlay.Size.X), -20), new Vector2(random.NextFloat(-40, 40), 150));
        // Runs backwards, so that RemoveAt does not shift scraps still to be visited.
        for (var i = scraps.Count - 1; i >= 0; i--)
        {
            // A copy, since Scrap is a struct. Changes last only because it is written back below.
            var scrap = scraps[i];
            // Paper soon falls no faster, and sways.
            scrap.Speed = new Vector2(
                scrap.Speed.X * (1 - 1.4f * delta),
                Math.Min(190, scrap.Speed.Y * (1 - 1.1f * delta) + 620 * delta)
            );
            scrap.Phase += delta * 7;
            scrap.Position += (scrap.Speed + new Vector2(MathF.Sin(scrap.Phase * 0.6f) * 50, 0)) * delta;
            scrap.Angle += scrap.Spin * delta;
            // A scrap that still rises is kept, even below the edge.
            if (scrap.Position.Y > overlay.Size.Y + 30 && scrap.Speed.Y > 0)
            {
                scraps.RemoveAt(i);
                continue;
            }
            scraps[i] = scrap;
            // 1 when the paper shows its face, 0 when it shows its edge. A scrap of size 10 is
            // then 7 or 1.5 high, and darkest at the edge.
            var turned = MathF.Abs(MathF.Cos(scrap.Phase));
            overlay.Disc(
                scrap.Position,
                new Vector2(scrap.Size, scrap.Size * (0.15f + 0.55f * turned)),
                Color.Lerp(scrap.Color, HudPaint.Ink, 0.25f * (1 - turned)),
                angle: scrap.Angle,
                round: 2
            );
        }
    }
}
