using System.Collections;
using Engine.Splines;

namespace Pexa.Common.Splines.Components;

/// <summary>The baked form of a spline in a level: its knots in local space, and the transform into the
/// world.</summary>
public sealed class NativeSplineBlob(SplineKnot[] knots, bool closed, in Matrix4x4 transformMatrix)
{
    internal readonly SplineKnot[] knots = knots;
    public readonly bool closed = closed;
    public readonly Matrix4x4 transformMatrix = transformMatrix;

    public static NativeSplineBlob CreateNativeSplineBlobAssetRef(Spline spline, bool closed, in Matrix4x4 transform) =>
        new(spline.Knots.ToArray(), closed, transform);

    public static Spline CreateNativeSpline(NativeSplineBlob blob) =>
        new([.. new KnotsReadonlyCollection(blob)], blob.closed, blob.transformMatrix);
}

/// <summary>Read-only list of the knots of a baked spline.</summary>
public readonly struct KnotsReadonlyCollection(NativeSplineBlob spline) : IReadOnlyList<SplineKnot>
{
    readonly NativeSplineBlob _spline = spline;

    public int Count => _spline.knots.Length;
    public SplineKnot this[int index] => _spline.knots[index];

    public IEnumerator<SplineKnot> GetEnumerator()
    {
        foreach (var knot in _spline.knots)
            yield return knot;
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
