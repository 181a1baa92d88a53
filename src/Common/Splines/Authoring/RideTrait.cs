using Engine.Rendering;
using Engine.Scenes.Authored;
using Engine.Splines;

namespace Pexa.Common.Splines.Authoring;

/// <summary>A rope or rail, drawn smoothly through points, that heroes ride along.</summary>
sealed class RideTrait : SceneTrait<RideTrait.Ride>
{
    public sealed class Ride
    {
        public Vector3[] Points { get; set; } = [];
        public bool Closed { get; set; }

        /// <summary>How one rides it: hanging below or standing on it.</summary>
        public SplineType Type { get; set; }
        public float Radius { get; set; } = 0.06f;

        /// <summary>Also towards the start, whichever way one looks when getting on.</summary>
        public bool BothWays { get; set; }

        /// <summary>One gets on near the ends only, within this share of the length.</summary>
        public float Ends { get; set; }

        /// <summary>Seconds to hang still first.</summary>
        public float Delay { get; set; }
    }

    protected override void Build(AuthoredObject target, Ride value)
    {
        var points = value.Points;
        if (points.Length < 2)
            throw new ContentException("At least two points are needed.");
        if (value.Type.EnumValue == 0)
            throw new ContentException("\"Type\" is missing: is it a HorizontalZipline or a Rail?");
        target.AddShape(null, Shapes.Pipe(points, value.Radius, value.Closed), RigidTransform.Identity);
        target.Add(
            new SplineBlobAssetComponent
            {
                Spline = new NativeSplineBlob(
                    [.. points.Select((_, i) => Knot(points, i, value.Closed))],
                    value.Closed,
                    target.Place.ToMatrix()
                ),
                Type = value.Type,
                SaveVelocityOnDetachment = true,
                UpdateTangent = true,
                UseProjectedSplineTangent = true,
                IsOneWay = !value.BothWays,
                StartZoneAttachOnly = value.Ends > 0,
                StartZone = value.Ends,
                EndZone = 1 - value.Ends,
                DelayBeforeMovement = value.Delay,
            }
        );
    }

    /// <summary>The same curve as the one that is drawn.</summary>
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
