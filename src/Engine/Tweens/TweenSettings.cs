namespace Engine.Tweens;

/// <summary>Sets up a tween in the line that makes it.</summary>
public static class TweenSettings
{
    public static T Eased<T>(this T tween, Ease ease)
        where T : ValueTween
    {
        tween.Ease = ease;
        return tween;
    }

    /// <summary>By a curve from 0 to 1; what it gives is the share of the way, which may lie outside 0 to 1.</summary>
    public static T Eased<T>(this T tween, Func<float, float> curve)
        where T : ValueTween
    {
        tween.Curve = curve;
        return tween;
    }

    /// <param name="times">-1 for no end.</param>
    public static T Looped<T>(this T tween, int times = -1, LoopKind kind = LoopKind.Restart)
        where T : Tween
    {
        tween.Loops = times;
        tween.LoopKind = kind;
        return tween;
    }

    /// <summary>Runs on while the game's time is slowed or stands still.</summary>
    public static T Unscaled<T>(this T tween)
        where T : Tween
    {
        tween.IsUnscaled = true;
        return tween;
    }

    public static T OnComplete<T>(this T tween, Action action)
        where T : Tween
    {
        tween.AtEnd += action;
        return tween;
    }

    /// <summary>At the end of each loop, the last one too.</summary>
    public static T OnLoop<T>(this T tween, Action action)
        where T : Tween
    {
        tween.AtLoop += action;
        return tween;
    }

    public static T OnUpdate<T>(this T tween, Action action)
        where T : Tween
    {
        tween.AtUpdate += action;
        return tween;
    }

    /// <summary>Whenever it is over for good, its natural end included.</summary>
    public static T OnKill<T>(this T tween, Action action)
        where T : Tween
    {
        tween.AtKill += action;
        return tween;
    }
}
