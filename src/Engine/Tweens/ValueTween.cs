using System.Numerics;
using Engine.Splines;

namespace Engine.Tweens;

/// <summary>Base of tweens that change a single value.</summary>
public abstract class ValueTween(float duration) : Tween(MathF.Max(0, duration))
{
    /// <summary>Converts a share of the time to a share of the change. When set, it is used instead of
    /// <see cref="Ease"/>.</summary>
    public Func<float, float>? Curve { get; set; }
    public Ease Ease { get; set; } = Ease.OutQuad;

    private protected sealed override bool Show(double time, bool calls, int shift)
    {
        var share =
            Duration > 0 ? (float)Math.Clamp(time / Duration, 0, 1)
            : time < 0 ? 0
            : 1;
        Apply((Curve?.Invoke(share) ?? Ease.At(share)) + shift);
        return true;
    }

    private protected abstract void Apply(float share);
}

/// <summary>Changes a value from what it is when the tween first runs to another one.</summary>
sealed class ValueTween<T>(Func<T> get, Action<T> set, T to, float duration, Func<T, T, float, T> mix)
    : ValueTween(duration)
{
    T from = default!;
    bool hasStart;

    private protected override void Apply(float share)
    {
        if (!hasStart)
        {
            from = get();
            hasStart = true;
        }
        set(mix(from, to, share));
    }
}

/// <summary>Moves from the current position along a smooth curve through points, at constant speed.</summary>
sealed class PathTween(Func<Vector3> get, Action<Vector3> set, Vector3[] points, float duration) : ValueTween(duration)
{
    Spline? path;

    private protected override void Apply(float share)
    {
        path ??= Through([get(), .. points]);
        path.Evaluate(share, out var position, out _, out _);
        set(position);
    }

    static Spline Through(Vector3[] points)
    {
        var knots = new SplineKnot[points.Length];
        for (var i = 0; i < points.Length; i++)
        {
            var before = points[Math.Max(0, i - 1)];
            var after = points[Math.Min(points.Length - 1, i + 1)];
            var tangent = (after - before) / (i == 0 || i == points.Length - 1 ? 3 : 6);
            knots[i] = new SplineKnot(points[i], -tangent, tangent, Quaternion.Identity);
        }
        return new Spline(knots, closed: false, Matrix4x4.Identity);
    }
}
