using System.Numerics;
using Engine.Maths;
using Newtonsoft.Json;

namespace Pexa.Utils.Animator;

/// <summary>A baked curve: holds its end values outside its keys, and is 0 everywhere when it has none. Authored files write
/// it as an <see cref="AnimationCurve"/>.</summary>
[JsonConverter(typeof(BlobAnimationCurveConverter))]
public readonly struct BlobAnimationCurve
{
    /// <summary>Coefficients below this count as zero.</summary>
    const float Eps = 2.22e-6f;

    /// <summary>A time this near a key is on it.</summary>
    const float KeyReach = 0.001f;

    const float OpenWeight = 0.33333334f;

    readonly Keyframe[]? keys;

    BlobAnimationCurve(Keyframe[] keys) => this.keys = keys;

    public int Length => keys?.Length ?? 0;
    internal ReadOnlySpan<Keyframe> Keys => keys;
    public float MinTime => Length > 0 ? keys![0].Time : 0;
    public float MaxTime => Length > 0 ? keys![^1].Time : 0;

    public static BlobAnimationCurve CreateFromAnimationCurve(AnimationCurve? authored) =>
        authored is { Keys.Length: > 0 } ? new BlobAnimationCurve([.. authored.Keys]) : default;

    public static implicit operator BlobAnimationCurve(AnimationCurve? authored) => CreateFromAnimationCurve(authored);

    public float Evaluate(float t)
    {
        if (keys == null || float.IsNaN(t)) return 0;
        ref readonly var first = ref keys[0];
        ref readonly var last = ref keys[^1];
        if (keys.Length == 1 || t < first.Time) return first.Value;
        if (t > last.Time) return last.Value;
        if (last.Time - first.Time == 0) return first.Value;

        var segment = 0;
        for (var i = 0; i < keys.Length - 1; i++)
        {
            if (MathF.Abs(t - keys[i].Time) < KeyReach)
            {
                segment = i;
                if (!float.IsInfinity(keys[i].OutTangent) && !float.IsInfinity(keys[i + 1].InTangent)) return keys[i].Value;
            }
            else if (keys[i].Time < t && t < keys[i + 1].Time)
            {
                segment = i;
                break;
            }
        }
        return MathF.Abs(t - last.Time) < KeyReach ? last.Value : FindYInAnimatedCurveWithEngineHacks(t, keys[segment], keys[segment + 1]);
    }

    /// <summary>The value between two keys. An endless slope on either side makes a step: rising holds the left value,
    /// falling the right one.</summary>
    static float FindYInAnimatedCurveWithEngineHacks(float t, in Keyframe left, in Keyframe right)
    {
        if (float.IsPositiveInfinity(left.OutTangent) || float.IsPositiveInfinity(right.InTangent)) return left.Value;
        if (float.IsNegativeInfinity(left.OutTangent) || float.IsNegativeInfinity(right.InTangent)) return right.Value;
        return FindYInAnimatedCurve(t, left, right);
    }

    static float FindYInAnimatedCurve(float t, in Keyframe left, in Keyframe right)
    {
        var width = right.Time - left.Time;
        var outWeight = (left.WeightedMode & WeightedMode.Out) != 0 ? left.OutWeight : OpenWeight;
        var inWeight = (right.WeightedMode & WeightedMode.In) != 0 ? right.InWeight : OpenWeight;
        return FindYInBezierCurve((t - left.Time) / width,
            new Vector2(0, left.Value),
            new Vector2(outWeight, left.Value + outWeight * left.OutTangent * width),
            new Vector2(1 - inWeight, right.Value - width * (inWeight * right.InTangent)),
            new Vector2(1, right.Value));
    }

    static float FindYInBezierCurve(float x, Vector2 p0, Vector2 p1, Vector2 p2, Vector2 p3)
    {
        var u = FindTInBezierCurve(x, p0.X, p1.X, p2.X, p3.X);
        var v = 1 - u;
        return 3 * u * v * v * p1.Y + v * v * v * p0.Y + 3 * u * u * v * p2.Y + u * u * u * p3.Y;
    }

    /// <summary>How far along the curve, from 0 to 1, its x is the given one.</summary>
    static float FindTInBezierCurve(float x, float p0, float p1, float p2, float p3)
    {
        var a = 3 * p1 - p0 - 3 * p2 + p3;
        var b = 3 * p0 - 6 * p1 + 3 * p2;
        var c = 3 * p1 - 3 * p0;
        var e = p0 - x;
        if (MathF.Abs(a) < Eps) return Solve2DEquation(b, c, e);
        var (root1, root2, root3) = CubicRoots((double)b / a, (double)c / a, (double)e / a);
        return InCurve(root1) ? (float)root1 : InCurve(root2) ? (float)root2 : InCurve(root3) ? (float)root3 : 0.5f;

        static bool InCurve(double root) => root is >= 0 and <= 1;
    }

    static float Solve2DEquation(float a, float b, float c) =>
        MathF.Abs(a) < Eps ? -c / b : SolveCanonical2DegreeEquation(b / a, c / a);

    static float SolveCanonical2DegreeEquation(float b, float c) => (MathF.Sqrt(b * b - 4 * c) - b) * 0.5f;

    /// <summary>Real roots of u³ + a2·u² + a1·u + a0; a missing one is NaN.</summary>
    static (double, double, double) CubicRoots(double a2, double a1, double a0)
    {
        var q = (3 * a1 - a2 * a2) / 9;
        var r = (9 * a2 * a1 - 27 * a0 - 2 * a2 * a2 * a2) / 54;
        var discriminant = q * q * q + r * r;
        var shift = -a2 / 3;
        if (discriminant >= 0)
        {
            var root = Math.Sqrt(discriminant);
            var s = Math.Cbrt(r + root);
            return (s + Math.Cbrt(r - root) + shift, discriminant == 0 ? shift - s : double.NaN, double.NaN);
        }
        var angle = Math.Acos(r / Math.Sqrt(-q * q * q));
        var k = 2 * Math.Sqrt(-q);
        return (k * Math.Cos(angle / 3) + shift, k * Math.Cos((angle + Math.Tau) / 3) + shift, k * Math.Cos((angle - Math.Tau) / 3) + shift);
    }
}

sealed class BlobAnimationCurveConverter : JsonConverter<BlobAnimationCurve>
{
    public override BlobAnimationCurve ReadJson(JsonReader reader, Type type, BlobAnimationCurve old, bool exists, JsonSerializer serializer) =>
        serializer.Deserialize<AnimationCurve>(reader);

    public override void WriteJson(JsonWriter writer, BlobAnimationCurve value, JsonSerializer serializer) =>
        serializer.Serialize(writer, value.Keys.ToArray());
}
