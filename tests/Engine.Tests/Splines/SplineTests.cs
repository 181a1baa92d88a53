/*
 * Tests a spline against a circle, whose length, radius and distances are known exactly. Circle
 * builds it from knots and a world matrix, either closed or open. One test walks along it in equal
 * steps, the other compares the nearest point with a search over many samples.
 */
using System.Numerics;
using Engine.Splines;

namespace Engine.Tests;

public class SplineTests
{
    /// <summary>Four knots that make a circle, turned and moved into the world.</summary>
    static Spline Circle(bool closed)
    {
        // With handles of this length a cubic Bézier curve comes very close to a quarter of a unit
        // circle.
        const float reach = 0.5522848f;
        // The open one needs a fifth knot on top of the first to get its fourth quarter; the
        // closed one gets it by returning to the start.
        var knots = new SplineKnot[closed ? 4 : 5];
        for (var i = 0; i < knots.Length; i++)
        {
            var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, i * MathF.PI / 2);
            // The handles are given in the knot's own turned frame, so the same two vectors fit
            // all knots. Local -Z points along the way to the next knot.
            knots[i] = new SplineKnot(
                Vector3.Transform(Vector3.UnitX, turn),
                new Vector3(0, 0, reach),
                new Vector3(0, 0, -reach),
                turn
            );
        }
        return new Spline(
            knots,
            closed,
            Matrix4x4.CreateScale(10) * Matrix4x4.CreateRotationX(0.4f) * Matrix4x4.CreateTranslation(5, 6, 7)
        );
    }

    [Theory, InlineData(true), InlineData(false)]
    public void Positions_are_shares_of_the_length(bool closed)
    {
        var spline = Circle(closed);
        Assert.Equal(closed, spline.Closed);
        Assert.Equal(20 * MathF.PI, spline.Length, 0.05f);
        spline.Evaluate(0, out var last, out _, out _);
        for (var i = 1; i <= 100; i++)
        {
            spline.Evaluate(i / 100f, out var position, out var tangent, out var up);
            // Each step is a hundredth of the circle, a chord of 2 * 10 * sin(π / 100), about
            // 0.628. Equal chords show that t measures length and not the curve's own parameter.
            Assert.Equal(20 * MathF.Sin(MathF.PI / 100), Vector3.Distance(last, position), 0.01f);
            Assert.Equal(10, Vector3.Distance(position, new Vector3(5, 6, 7)), 0.01f);
            Assert.Equal(0, Vector3.Dot(Vector3.Normalize(tangent), up), 1e-4f);
            // Up must be the circle's axis, tilted by the same 0.4 as in the matrix.
            Assert.True(
                Vector3.Dot(up, Vector3.Transform(Vector3.UnitY, Quaternion.CreateFromAxisAngle(Vector3.UnitX, 0.4f)))
                    > 0.999f
            );
            last = position;
        }
    }

    [Fact]
    public void Finds_the_nearest_point()
    {
        var (spline, random) = (Circle(false), new Random(3));
        for (var i = 0; i < 200; i++)
        {
            var point = new Vector3(
                random.NextSingle() * 40 - 15,
                random.NextSingle() * 40 - 15,
                random.NextSingle() * 40 - 15
            );
            var distance = spline.Nearest(point, out var nearest, out var t);
            spline.Evaluate(t, out var at, out _, out _);
            // The share t and the point nearest must describe the same place.
            Assert.True(Vector3.Distance(at, nearest) < 0.02f);
            Assert.Equal(distance, Vector3.Distance(point, nearest), 1e-3f);
            // No sample may be closer than the distance found, apart from rounding.
            for (var other = 0; other <= 500; other++)
            {
                spline.Evaluate(other / 500f, out at, out _, out _);
                Assert.True(Vector3.Distance(point, at) > distance - 1e-3f);
            }
        }
    }
}
