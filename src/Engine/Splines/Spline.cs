using System.Numerics;

namespace Engine.Splines;

/// <summary>A point that a spline goes through. The tangents are offsets to the control points before and after it, in the
/// knot's own frame.</summary>
public struct SplineKnot(Vector3 position, Vector3 tangentIn, Vector3 tangentOut, Quaternion rotation)
{
    public Vector3 Position = position;
    public Vector3 TangentIn = tangentIn;
    public Vector3 TangentOut = tangentOut;
    public Quaternion Rotation = rotation;
}

/// <summary>A smooth curve in the world through knots. A place on it is a number from 0 to 1: the share of the whole length.
/// Never changes once it is built.</summary>
public sealed class Spline
{
    public Spline(ReadOnlySpan<SplineKnot> knots, bool closed, in Matrix4x4 toWorld) => throw new NotImplementedException();

    public float Length { get; }
    public bool Closed { get; }

    /// <summary>Position, tangent (not normalised) and up at a place.</summary>
    public bool Evaluate(float t, out Vector3 position, out Vector3 tangent, out Vector3 up) => throw new NotImplementedException();
    public Vector3 Tangent(float t) => throw new NotImplementedException();

    /// <summary>The distance from a point to the curve, the nearest point on it and its place.</summary>
    public float Nearest(Vector3 point, out Vector3 nearest, out float t, int resolution = 4, int iterations = 2) =>
        throw new NotImplementedException();
}
