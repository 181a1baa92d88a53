using System.Numerics;
using Engine.Rendering;

namespace Engine.Tweens;

/// <summary>Makes tweens of any value, and sets them up in the line that makes them.</summary>
public static class Tweens
{
    public static ValueTween To(Func<float> get, Action<float> set, float to, float duration) => new ValueTween<float>(get, set, to, duration, float.Lerp);
    public static ValueTween To(Func<Vector2> get, Action<Vector2> set, Vector2 to, float duration) => new ValueTween<Vector2>(get, set, to, duration, Vector2.Lerp);
    public static ValueTween To(Func<Vector3> get, Action<Vector3> set, Vector3 to, float duration) => new ValueTween<Vector3>(get, set, to, duration, Vector3.Lerp);
    public static ValueTween To(Func<Vector4> get, Action<Vector4> set, Vector4 to, float duration) => new ValueTween<Vector4>(get, set, to, duration, Vector4.Lerp);
    public static ValueTween To(Func<Color> get, Action<Color> set, Color to, float duration) => new ValueTween<Color>(get, set, to, duration, Color.Lerp);

    public static ValueTween To(Func<int> get, Action<int> set, int to, float duration) =>
        new ValueTween<int>(get, set, to, duration, (from, to, share) => (int)Math.Round(from + ((double)to - from) * share));

    /// <summary>Angles in degrees, each the shorter way round.</summary>
    public static ValueTween Turn(Func<Vector3> get, Action<Vector3> set, Vector3 to, float duration) =>
        new ValueTween<Vector3>(get, set, to, duration, (from, to, share) =>
            from + share * new Vector3(Shorter(to.X - from.X), Shorter(to.Y - from.Y), Shorter(to.Z - from.Z)));

    static float Shorter(float angle) => MathF.IEEERemainder(angle, 360);

    /// <summary>At even speed along a smooth curve through points, from where the thing is when it starts.</summary>
    public static ValueTween Along(Func<Vector3> get, Action<Vector3> set, float duration, params Vector3[] points) => new PathTween(get, set, points, duration);

    /// <summary>Ends all tweens where they stand, as before a restart; or those of one name.</summary>
    public static void Kill(string? id = null, bool complete = false) => TweenRunner.Current.Kill(id, complete);

    public static T Eased<T>(this T tween, Ease ease) where T : ValueTween
    {
        tween.Ease = ease;
        return tween;
    }

    /// <summary>By a curve from 0 to 1; what it gives is the share of the way, which may lie outside 0 to 1.</summary>
    public static T Eased<T>(this T tween, Func<float, float> curve) where T : ValueTween
    {
        tween.Curve = curve;
        return tween;
    }

    public static T Delayed<T>(this T tween, float seconds) where T : Tween
    {
        tween.Delay = seconds;
        return tween;
    }

    /// <param name="times">-1 for no end.</param>
    public static T Looped<T>(this T tween, int times = -1, LoopKind kind = LoopKind.Restart) where T : Tween
    {
        (tween.Loops, tween.LoopKind) = (times, kind);
        return tween;
    }

    public static T OnComplete<T>(this T tween, Action action) where T : Tween
    {
        tween.AtEnd += action;
        return tween;
    }

    /// <summary>At the end of each loop, the last one too.</summary>
    public static T OnLoop<T>(this T tween, Action action) where T : Tween
    {
        tween.AtLoop += action;
        return tween;
    }

    public static T OnUpdate<T>(this T tween, Action action) where T : Tween
    {
        tween.AtUpdate += action;
        return tween;
    }

    /// <summary>Whenever it is over for good, its natural end included.</summary>
    public static T OnKill<T>(this T tween, Action action) where T : Tween
    {
        tween.AtKill += action;
        return tween;
    }
}
