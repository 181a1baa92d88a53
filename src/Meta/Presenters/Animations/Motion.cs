namespace Pexa.Meta.Presenters.Animations;

/// <summary>The curves and short forms that animators share.</summary>
public static class Motion
{
    public static readonly BlobAnimationCurve Smooth = new(new CurveKey(0, 0), new CurveKey(1, 1));

    /// <summary>Rises from 0 to 1 and falls back to 0.</summary>
    public static readonly BlobAnimationCurve Bump = new(new CurveKey(0, 0), new CurveKey(0.5f, 1), new CurveKey(1, 0));
    public static readonly BlobAnimationCurve Straight = BlobAnimationCurve.Smooth((0, 0), (1, 1));
    public static readonly BlobAnimationCurve Overshoot = new(
        new CurveKey(0, 0, 3, 3),
        new CurveKey(0.6f, 1.1f),
        new CurveKey(1, 1)
    );

    /// <summary>
    /// Eases a tween by a curve, whose time is stretched to the tween's duration. A curve without keys changes
    /// nothing.
    /// </summary>
    public static ValueTween Eased(this ValueTween tween, BlobAnimationCurve curve) =>
        curve.Length == 0 ? tween : tween.Eased(share => curve.Evaluate(share * curve.MaxTime));

    /// <summary>Tilts to an angle in degrees, in the shorter direction.</summary>
    public static ValueTween TiltTo(this RectTransform rect, float angle, float duration) =>
        rect.TurnTo(new Vector3(0, 0, angle), duration);

    public static ValueTween ScaleXTo(this RectTransform rect, float to, float duration) =>
        Tween.To(() => rect.Scale.X, x => rect.Scale = rect.Scale with { X = x }, to, duration);

    public static ValueTween ScaleYTo(this RectTransform rect, float to, float duration) =>
        Tween.To(() => rect.Scale.Y, y => rect.Scale = rect.Scale with { Y = y }, to, duration);

    public static void Tilt(this RectTransform rect, float angle) => rect.Rotation = new Vector3(0, 0, angle);

    public static float RandomBetween(float from, float to) => float.Lerp(from, to, Random.Shared.NextSingle());

    /// <summary>Random value that is at most <paramref name="reach"/> away from <paramref name="middle"/>.</summary>
    public static float RandomAround(float middle, float reach) => RandomBetween(middle - reach, middle + reach);
}
