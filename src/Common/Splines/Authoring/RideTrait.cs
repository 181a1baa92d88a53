using Engine.Rendering;
using Engine.Scenes.Authored;
using Engine.Splines;

namespace Pexa.Common.Splines.Authoring;

/// <summary>Adds a rope or a rail that heroes can ride, as a smooth curve through the given points.</summary>
sealed class RideTrait : SceneTrait<RideTrait.Ride>
{
    public sealed class Ride
    {
        public Vector3[] Points { get; set; } = [];
        public bool Closed { get; set; }

        /// <summary>Kind of ride, which decides whether heroes hang below it or stand on it.</summary>
        public SplineType Type { get; set; }
        public float Radius { get; set; } = 0.06f;

        /// <summary>Whether heroes can also ride towards the start, depending on the direction that they face when
        /// getting on.</summary>
        public bool BothWays { get; set; }

        /// <summary>If above 0, heroes can only get on near the ends, within this share of the length.</summary>
        public float Ends { get; set; }

        /// <summary>Seconds before the hero starts to move.</summary>
        public float Delay { get; set; }
    }

    protected override void Build(AuthoredObject target, Ride value)
    {
        var points = value.Points;
        if (points.Length < 2)
            throw new ContentException("At least two points are needed.");
        if (value.Type.EnumValue == 0)
            throw new ContentException("\"Type\" is missing: is it a HorizontalZipline or a Rail?");
        // Nobody gets on at the far end of a one-way ride: it would go nowhere, and so never be over.
        var isOneWay = !value.BothWays && !value.Closed;
        var start =
            value.Ends > 0 ? value.Ends
            : isOneWay ? 0.99f
            : 0;
        target.AddShape(null, Shapes.Pipe(points, value.Radius, value.Closed), RigidTransform.Identity);
        target.Add(
            new SplineBlobAssetComponent
            {
                Spline = new NativeSplineBlob(
                    [.. points.Select((_, i) => Knot(points, i, value.Closed))],
                    value.Closed,
                    target.Transform.ToMatrix()
                ),
                Type = value.Type,
                SaveVelocityOnDetachment = true,
                UpdateTangent = true,
                UseProjectedSplineTangent = true,
                IsOneWay = !value.BothWays,
                StartZoneAttachOnly = start > 0,
                StartZone = start,
                EndZone = isOneWay ? 1 : 1 - value.Ends,
                DelayBeforeMovement = value.Delay,
            }
        );
    }

    /// <summary>Creates a knot of the spline, so that the spline is exactly the visible curve.</summary>
    static SplineKnot Knot(Vector3[] points, int i, bool closed)
    {
        var bend = (At(i + 1) - At(i - 1)) / 6;
        return new SplineKnot(points[i], -bend, bend, Quaternion.Identity);

        Vector3 At(int k) =>
            closed ? points[(k + points.Length) % points.Length]
            : k < 0 ? 2 * points[0] - points[1]
            : k >= points.Length ? 2 * points[^1] - points[^2]
            : points[k];
    }
}
