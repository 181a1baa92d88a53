using System.Numerics;
using Engine.Rendering;

namespace Engine.Tests.Rendering;

public sealed class FrustumTests
{
    /// <summary>Balls, boxes and shadows all around a camera. Of what has a point in the picture, nothing may be left
    /// out. Most of the others should be.</summary>
    [Fact]
    public void What_has_a_point_in_the_picture_is_always_seen()
    {
        var random = new Random(5);
        var shown = 0;
        var kept = 0;
        for (var i = 0; i < 4000; i++)
        {
            var camera = new Camera { Position = Point(10), Far = 60 };
            camera.LookAt(Point(10));
            var matrix = camera.View * camera.ProjectionFor(16 / 9f);
            var frustum = new Frustum(matrix);
            var center = Point(50);
            var radius = random.NextSingle() * 4;
            var half = new Vector3(radius) / MathF.Sqrt(3);
            var box = new Bounds(center - half, center + half);
            var light = Vector3.Normalize(Point(1) - Vector3.UnitY);
            var way = random.NextSingle() * 60;

            // The box lies within the ball, so a point of the box belongs to both.
            var point = center + half * Point(1);
            Check(point, frustum.Sees(center, radius));
            Check(point, frustum.Sees(box));
            Check(point + light * way, frustum.SeesOnItsWay(center, radius, light));

            void Check(Vector3 point, bool isSeen)
            {
                var at = Vector4.Transform(new Vector4(point, 1), matrix);
                var isInPicture = MathF.Abs(at.X) < at.W && MathF.Abs(at.Y) < at.W && MathF.Abs(at.Z) < at.W;
                Assert.True(isSeen || !isInPicture, $"{point} of view {i} is in the picture.");
                shown += isInPicture ? 1 : 0;
                kept += isSeen ? 1 : 0;
            }
        }
        Assert.InRange(shown, 500, kept);
        Assert.InRange(kept, shown, shown * 4);

        Vector3 Point(float reach) =>
            (new Vector3(random.NextSingle(), random.NextSingle(), random.NextSingle()) * 2 - Vector3.One) * reach;
    }
}
