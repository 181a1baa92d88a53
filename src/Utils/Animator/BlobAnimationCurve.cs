using System.Numerics;
using Newtonsoft.Json;

namespace Pexa.Utils.Animator;

/// <summary>Key of a curve. An infinite tangent makes a step: +∞ holds the left value, −∞ takes the right one. A weight
/// is the share of the segment that the tangent covers; NaN means a third.</summary>
public readonly record struct CurveKey(
    float Time,
    float Value,
    float InTangent = 0,
    float OutTangent = 0,
    float InWeight = float.NaN,
    float OutWeight = float.NaN
);

/// <summary>Authored curve. It consists of Bezier segments between its keys, and keeps the end values outside of them.
/// Without keys it is always 0. <see cref="CurveJson"/> describes the file format.</summary>
[JsonConverter(typeof(CurveJson))]
public readonly struct BlobAnimationCurve(params CurveKey[] keys)
{
    /// <summary>Coefficients of a polynomial below this count as 0.</summary>
    const float Eps = 2.22e-6f;

    /// <summary>Times that are this near to a key give the value of the key.</summary>
    const float NearKey = 0.001f;

    readonly CurveKey[]? _keys = keys;

    public int Length => _keys?.Length ?? 0;
    public ReadOnlySpan<CurveKey> Keys => _keys;
    public float MinTime => Length == 0 ? 0 : _keys![0].Time;
    public float MaxTime => Length == 0 ? 0 : _keys![^1].Time;

    /// <summary>Creates a curve with a constant value.</summary>
    public static BlobAnimationCurve Constant(float value) => new(new CurveKey(0, value));

    /// <summary>Creates a smooth curve through points that never overshoots them. Two points give a straight
    /// line.</summary>
    public static BlobAnimationCurve Smooth(params (float Time, float Value)[] points) =>
        new([
            .. points.Select(
                (point, i) =>
                {
                    var slope = SmoothSlope(points, i);
                    return new CurveKey(point.Time, point.Value, slope, slope);
                }
            ),
        ]);

    internal static float SmoothSlope((float Time, float Value)[] points, int i)
    {
        if (points.Length < 2)
            return 0;
        var before = Slope(Math.Max(i, 1));
        var after = Slope(Math.Min(i + 1, points.Length - 1));

        // With the harmonic mean, a rising curve never falls between two points. The slope at a peak is zero.
        return before * after <= 0 ? 0 : 2 * before * after / (before + after);

        float Slope(int to) =>
            points[to].Time > points[to - 1].Time
                ? (points[to].Value - points[to - 1].Value) / (points[to].Time - points[to - 1].Time)
                : 0;
    }

    public float Evaluate(float t)
    {
        if (float.IsNaN(t) || Length == 0)
            return 0;
        var keys = _keys!;
        ref readonly var last = ref keys[^1];
        if (keys.Length == 1 || t < keys[0].Time)
            return keys[0].Value;
        if (t > last.Time)
            return last.Value;
        if (last.Time - keys[0].Time == 0)
            return keys[0].Value;

        var segment = 0;
        for (var i = 0; i < keys.Length - 1; i++)
        {
            if (MathF.Abs(t - keys[i].Time) < NearKey)
            {
                segment = i;
                if (!float.IsInfinity(keys[i].OutTangent) && !float.IsInfinity(keys[i + 1].InTangent))
                    return keys[i].Value;
            }
            else if (keys[i].Time < t && t < keys[i + 1].Time)
            {
                segment = i;
                break;
            }
        }
        return MathF.Abs(t - last.Time) < NearKey
            ? last.Value
            : FindYInAnimatedCurveWithEngineHacks(t, keys[segment], keys[segment + 1]);
    }

    /// <summary>Returns the value between two keys. Either key may have an infinite tangent, which makes a
    /// step.</summary>
    static float FindYInAnimatedCurveWithEngineHacks(float t, in CurveKey left, in CurveKey right)
    {
        if (float.IsPositiveInfinity(left.OutTangent) || float.IsPositiveInfinity(right.InTangent))
            return left.Value;
        if (float.IsNegativeInfinity(left.OutTangent) || float.IsNegativeInfinity(right.InTangent))
            return right.Value;
        return FindYInAnimatedCurve(t, left, right);
    }

    /// <summary>Returns the value between two keys with finite tangents. Tangents without a weight cover a third of the
    /// segment.</summary>
    static float FindYInAnimatedCurve(float t, in CurveKey left, in CurveKey right) =>
        FindYInAnimatedCurveWeighted(
            t,
            float.IsNaN(left.OutWeight) ? left with { OutWeight = 1f / 3 } : left,
            float.IsNaN(right.InWeight) ? right with { InWeight = 1f / 3 } : right
        );

    /// <summary>Returns the value between two keys whose tangents have weights.</summary>
    static float FindYInAnimatedCurveWeighted(float t, in CurveKey left, in CurveKey right)
    {
        var width = right.Time - left.Time;
        return FindYInBezierCurve(
            (t - left.Time) / width,
            new Vector2(0, left.Value),
            new Vector2(left.OutWeight, left.Value + left.OutWeight * left.OutTangent * width),
            new Vector2(1 - right.InWeight, right.Value - width * (right.InWeight * right.InTangent)),
            new Vector2(1, right.Value)
        );
    }

    /// <summary>Returns the y value of a cubic Bezier curve at x.</summary>
    static float FindYInBezierCurve(float x, Vector2 p0, Vector2 p1, Vector2 p2, Vector2 p3)
    {
        var u = FindTInBezierCurve(x, p0, p1, p2, p3);
        var v = 1 - u;
        return 3 * u * v * v * p1.Y + v * v * v * p0.Y + 3 * u * u * v * p2.Y + u * u * u * p3.Y;
    }

    /// <summary>Returns the parameter, from 0 to 1, at which a cubic Bezier curve reaches x.</summary>
    static float FindTInBezierCurve(float x, Vector2 p0, Vector2 p1, Vector2 p2, Vector2 p3)
    {
        var a = 3 * p1.X - p0.X - 3 * p2.X + p3.X;
        var b = 3 * p0.X - 6 * p1.X + 3 * p2.X;
        var c = 3 * p1.X - 3 * p0.X;
        var e = p0.X - x;
        return MathF.Abs(a) < Eps ? Solve2DEquation(b, c, e) : RootWithin(b / (double)a, c / (double)a, e / (double)a);
    }

    /// <summary>Returns the larger root of a·t² + b·t + c.</summary>
    static float Solve2DEquation(float a, float b, float c) =>
        MathF.Abs(a) < Eps ? SolveLinearEquation(b, c) : SolveCanonical2DegreeEquation(b / a, c / a);

    /// <summary>Returns the root of a·t + b.</summary>
    static float SolveLinearEquation(float a, float b) => -b / a;

    /// <summary>Returns the larger root of t² + b·t + c.</summary>
    static float SolveCanonical2DegreeEquation(float b, float c) => (MathF.Sqrt(b * b - 4 * c) - b) * 0.5f;

    /// <summary>Returns the first real root from 0 to 1 of u³ + a2·u² + a1·u + a0; 0.5 if there is none.</summary>
    static float RootWithin(double a2, double a1, double a0)
    {
        var q = (3 * a1 - a2 * a2) / 9;
        var r = (9 * a2 * a1 - 27 * a0 - 2 * a2 * a2 * a2) / 54;
        var d = q * q * q + r * r;
        var shift = -a2 / 3;
        if (d >= 0)
        {
            var s = Math.Cbrt(r + Math.Sqrt(d));
            return First(s + Math.Cbrt(r - Math.Sqrt(d)) + shift, d == 0 ? shift - s : double.NaN, double.NaN);
        }
        var angle = Math.Acos(r / Math.Sqrt(-q * q * q));
        var k = 2 * Math.Sqrt(-q);
        return First(
            k * Math.Cos(angle / 3) + shift,
            k * Math.Cos((angle + Math.Tau) / 3) + shift,
            k * Math.Cos((angle - Math.Tau) / 3) + shift
        );

        static float First(double one, double two, double three) =>
            Within(one) ? (float)one
            : Within(two) ? (float)two
            : Within(three) ? (float)three
            : 0.5f;

        static bool Within(double root) => root is >= 0 and <= 1;
    }
}
