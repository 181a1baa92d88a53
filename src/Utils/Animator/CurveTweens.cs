using Engine.Tweens;

namespace Pexa.Utils.Animator;

public static class CurveTweens
{
    /// <summary>Eases a tween with an authored curve, which is stretched to the duration of the tween.</summary>
    public static T Eased<T>(this T tween, BlobAnimationCurve curve)
        where T : ValueTween
    {
        var end = curve.MaxTime;
        return tween.Eased(share => curve.Evaluate(share * end));
    }
}
