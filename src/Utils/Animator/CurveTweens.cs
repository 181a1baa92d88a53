using Engine.Tweens;

namespace Pexa.Utils.Animator;

public static class CurveTweens
{
    /// <summary>Lets an authored curve say how far the tween is. The curve's time is stretched over that of the
    /// tween.</summary>
    public static T Eased<T>(this T tween, BlobAnimationCurve curve)
        where T : ValueTween
    {
        var end = curve.MaxTime;
        return tween.Eased(share => curve.Evaluate(share * end));
    }
}
