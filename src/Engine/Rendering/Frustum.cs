using System.Numerics;

namespace Engine.Rendering;

/// <summary>The part of the world that a view shows, bounded by six planes. Each of them holds the direction to the
/// inside, and in W the distance of the origin.</summary>
public readonly struct Frustum
{
    readonly Vector4 left,
        right,
        bottom,
        top,
        near,
        far;

    /// <param name="matrix">Leads from the world to the picture, where X, Y and Z run from -W to W.</param>
    public Frustum(in Matrix4x4 matrix)
    {
        var columns = Matrix4x4.Transpose(matrix);
        var x = columns.GetRow(0);
        var y = columns.GetRow(1);
        var z = columns.GetRow(2);
        var w = columns.GetRow(3);
        left = Plane(w + x);
        right = Plane(w - x);
        bottom = Plane(w + y);
        top = Plane(w - y);
        near = Plane(w + z);
        far = Plane(w - z);

        static Vector4 Plane(Vector4 plane) => plane / plane.AsVector3().Length();
    }

    /// <summary>Returns whether any of a ball may be seen.</summary>
    public bool Sees(Vector3 center, float radius)
    {
        var point = new Vector4(center, 1);
        return Vector4.Dot(left, point) > -radius
            && Vector4.Dot(right, point) > -radius
            && Vector4.Dot(bottom, point) > -radius
            && Vector4.Dot(top, point) > -radius
            && Vector4.Dot(near, point) > -radius
            && Vector4.Dot(far, point) > -radius;
    }

    /// <summary>Returns whether any of a box may be seen.</summary>
    public bool Sees(in Bounds box) =>
        Touches(left, box)
        && Touches(right, box)
        && Touches(bottom, box)
        && Touches(top, box)
        && Touches(near, box)
        && Touches(far, box);

    /// <summary>Returns whether a ball may be seen anywhere on its endless way in a direction. The shadow of an object
    /// falls somewhere on such a way.</summary>
    public bool SeesOnItsWay(Vector3 center, float radius, Vector3 direction)
    {
        var from = 0f;
        var to = float.MaxValue;
        return Enters(left) && Enters(right) && Enters(bottom) && Enters(top) && Enters(near) && Enters(far);

        // Limits the way to the part that is inside of a plane. Returns whether anything is left of it.
        bool Enters(Vector4 plane)
        {
            var inside = Vector4.Dot(plane, new Vector4(center, 1)) + radius;
            var approach = Vector3.Dot(plane.AsVector3(), direction);
            if (MathF.Abs(approach) < 1e-6f)
                return inside > 0;
            if (approach > 0)
                from = Math.Max(from, -inside / approach);
            else
                to = Math.Min(to, -inside / approach);
            return from <= to;
        }
    }

    static bool Touches(Vector4 plane, in Bounds box) =>
        Vector4.Dot(
            plane,
            new Vector4(
                plane.X > 0 ? box.Max.X : box.Min.X,
                plane.Y > 0 ? box.Max.Y : box.Min.Y,
                plane.Z > 0 ? box.Max.Z : box.Min.Z,
                1
            )
        ) >= 0;
}
