using Newtonsoft.Json;

namespace Pexa.Utils.Animator;

/// <summary>A key of a curve. An infinite tangent makes a step: +∞ holds the left value, −∞ takes the right one. A weight says
/// how far the tangent reaches, as a share of the segment; NaN leaves it at a third.</summary>
public readonly record struct CurveKey(
    float Time,
    float Value,
    float InTangent = 0,
    float OutTangent = 0,
    float InWeight = float.NaN,
    float OutWeight = float.NaN
);

/// <summary>An authored curve: Bezier segments between keys, the end values outside them. Without keys it is 0
/// everywhere. <see cref="CurveJson"/> tells how files write it.</summary>
[JsonConverter(typeof(CurveJson))]
public readonly struct BlobAnimationCurve(params CurveKey[] keys)
{
    /// <summary>A polynomial's coefficient below this counts as 0.</summary>
    const float Eps = 2.22e-6f;

    /// <summary>A time this near to a key is at the key.</summary>
    const float NearKey = 0.001f;

    readonly CurveKey[]? keys = keys;

    public int Length => keys?.Length ?? 0;
    public ReadOnlySpan<CurveKey> Keys => keys;
    public float MinTime => Length == 0 ? 0 : keys![0].Time;
    public float MaxTime => Length == 0 ? 0 : keys![^1].Time;

    /// <summary>The same value at all times.</summary>
    public static BlobAnimationCurve Constant(float value) => new(new CurveKey(0, value));

    /// <summary>Joins points smoothly, never passing beyond them; two make a straight line.</summary>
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

        // The harmonic mean keeps a rising curve rising; a peak is flat.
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
        var keys = this.keys!;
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
        return MathF.Abs(t - last.Time) < NearKey ? last.Value : Between(keys[segment], keys[segment + 1], t);
    }

    static float Between(in CurveKey left, in CurveKey right, float t)
    {
        if (float.IsPositiveInfinity(left.OutTangent) || float.IsPositiveInfinity(right.InTangent))
            return left.Value;
        if (float.IsNegativeInfinity(left.OutTangent) || float.IsNegativeInfinity(right.InTangent))
            return right.Value;
        var width = right.Time - left.Time;
        var outWeight = float.IsNaN(left.OutWeight) ? 1f / 3 : left.OutWeight;
        var inWeight = float.IsNaN(right.InWeight) ? 1f / 3 : right.InWeight;

        // The control points' times are 0, outWeight, 1 - inWeight and 1 in the unit of the segment.
        var u = ParameterAt((t - left.Time) / width, outWeight, 1 - inWeight);
        var v = 1 - u;
        var y1 = left.Value + outWeight * left.OutTangent * width;
        var y2 = right.Value - width * (inWeight * right.InTangent);
        return 3 * u * v * v * y1 + v * v * v * left.Value + 3 * u * u * v * y2 + u * u * u * right.Value;
    }

    /// <summary>The Bezier parameter at which the curve from 0 over x1 and x2 to 1 reaches x.</summary>
    static float ParameterAt(float x, float x1, float x2)
    {
        var a = 3 * x1 - 3 * x2 + 1;
        var b = -6 * x1 + 3 * x2;
        var c = 3 * x1;
        var e = -x;
        if (MathF.Abs(a) >= Eps)
            return RootWithin(b / (double)a, c / (double)a, e / (double)a);
        if (MathF.Abs(b) < Eps)
            return -e / c;
        var (p, q) = (c / b, e / b);
        return (MathF.Sqrt(p * p - 4 * q) - p) * 0.5f;
    }

    /// <summary>The first real root in [0, 1] of u³ + a2·u² + a1·u + a0; one half when there is none.</summary>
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
