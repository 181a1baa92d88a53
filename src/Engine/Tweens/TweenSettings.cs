namespace Engine.Tweens;

/// <summary>Methods that set up a tween in the statement that creates it.</summary>
public static class TweenSettings
{
    public static T Eased<T>(this T tween, Ease ease)
        where T : ValueTween
    {
        tween.Ease = ease;
        return tween;
    }

    /// <summary>Uses a curve. It converts a share of the time from 0 to 1 to a share of the change, which may be
    /// outside that range.</summary>
    public static T Eased<T>(this T tween, Func<float, float> curve)
        where T : ValueTween
    {
        tween.Curve = curve;
        return tween;
    }

    /// <param name="times">Number of loops; -1 for no end.</param>
    public static T Looped<T>(this T tween, int times = -1, LoopKind kind = LoopKind.Restart)
        where T : Tween
    {
        tween.Loops = times;
        tween.LoopKind = kind;
        return tween;
    }

    /// <summary>Lets the tween run on while the game's time is slowed or stopped.</summary>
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

    /// <summary>Called at the end of each loop, including the last.</summary>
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

    /// <summary>Called when the tween has ended for good, also at its normal end.</summary>
    public static T OnKill<T>(this T tween, Action action)
        where T : Tween
    {
        tween.AtKill += action;
        return tween;
    }
}
