/*
 * Wraps the general tween factories for interface objects: each method supplies a getter and a
 * setter for one property and passes the new tween through For, which ties it to the scene object.
 * The start value is read when the tween first runs, so a call only fixes the target and the
 * duration. Tweens of different properties can run together, while two that write the same
 * property overwrite each other in each frame.
 */
using System.Numerics;
using Engine.Rendering;
using Engine.UI;

namespace Engine.Tweens;

/// <summary>The tweens that views need most. Each ends when the object that it changes is destroyed.</summary>
public static class ViewTweens
{
    /// <summary>
    /// The scale is not limited to the target on the way; an easing curve that goes beyond 1
    /// overshoots it.
    /// </summary>
    public static ValueTween ScaleTo(this RectTransform rect, Vector3 scale, float duration) =>
        Tween.To(() => rect.Scale, value => rect.Scale = value, scale, duration).For(rect);

    /// <summary>
    /// Uses the same factor for all three axes, so 2 becomes (2, 2, 2).
    /// </summary>
    public static ValueTween ScaleTo(this RectTransform rect, float scale, float duration) =>
        rect.ScaleTo(new Vector3(scale), duration);

    /// <summary>Changes the anchored position.</summary>
    public static ValueTween MoveTo(this RectTransform rect, Vector2 position, float duration) =>
        Tween.To(() => rect.AnchoredPosition, value => rect.AnchoredPosition = value, position, duration).For(rect);

    /// <summary>
    /// The setter reads the position again at each step and replaces only X. A tween of Y, or other
    /// code that moves the rectangle vertically, can therefore work at the same time. Storing the
    /// whole position at the start would undo such changes.
    /// </summary>
    public static ValueTween MoveXTo(this RectTransform rect, float x, float duration) =>
        Tween
            .To(
                () => rect.AnchoredPosition.X,
                value => rect.AnchoredPosition = rect.AnchoredPosition with { X = value },
                x,
                duration
            )
            .For(rect);

    public static ValueTween MoveYTo(this RectTransform rect, float y, float duration) =>
        Tween
            .To(
                () => rect.AnchoredPosition.Y,
                value => rect.AnchoredPosition = rect.AnchoredPosition with { Y = value },
                y,
                duration
            )
            .For(rect);

    /// <summary>
    /// Works on the world position rather than the anchored one, and leaves the current Y and Z as
    /// they are at each step.
    /// </summary>
    public static ValueTween WorldXTo(this RectTransform rect, float x, float duration) =>
        Tween
            .To(() => rect.Position.X, value => rect.Position = rect.Position with { X = value }, x, duration)
            .For(rect);

    public static ValueTween WorldYTo(this RectTransform rect, float y, float duration) =>
        Tween
            .To(() => rect.Position.Y, value => rect.Position = rect.Position with { Y = value }, y, duration)
            .For(rect);

    /// <summary>Moves in world space along a smooth curve through the points.</summary>
    public static ValueTween FlyThrough(this RectTransform rect, float duration, params Vector3[] points) =>
        Tween.Along(() => rect.Position, value => rect.Position = value, duration, points).For(rect);

    public static ValueTween SizeTo(this RectTransform rect, Vector2 size, float duration) =>
        Tween.To(() => rect.SizeDelta, value => rect.SizeDelta = value, size, duration).For(rect);

    /// <summary>Turns in the shorter direction. Angles are in degrees.</summary>
    public static ValueTween TurnTo(this RectTransform rect, Vector3 angles, float duration) =>
        Tween.Turn(() => rect.Rotation, value => rect.Rotation = value, angles, duration).For(rect);

    /// <summary>Turns by the whole angles, several times around if necessary.</summary>
    public static ValueTween SpinTo(this RectTransform rect, Vector3 angles, float duration) =>
        Tween.To(() => rect.Rotation, value => rect.Rotation = value, angles, duration).For(rect);

    public static ValueTween FadeTo(this CanvasGroup group, float alpha, float duration) =>
        Tween.To(() => group.Alpha, value => group.Alpha = value, alpha, duration).For(group);

    /// <summary>
    /// Takes the current color at each step and changes only its alpha, so red, green and blue may
    /// be changed elsewhere meanwhile.
    /// </summary>
    public static ValueTween FadeTo(this Graphic graphic, float alpha, float duration) =>
        Tween
            .To(() => graphic.Color.A, value => graphic.Color = graphic.Color.WithAlpha(value), alpha, duration)
            .For(graphic);

    /// <summary>
    /// Writes the whole color, alpha included. If FadeTo runs on the same graphic, the one that is
    /// applied later in the frame decides the alpha.
    /// </summary>
    public static ValueTween ColorTo(this Graphic graphic, Color color, float duration) =>
        Tween.To(() => graphic.Color, value => graphic.Color = value, color, duration).For(graphic);

    /// <summary>
    /// Within the setter, value is the number for the current step; the argument after it is the
    /// target.
    /// </summary>
    public static ValueTween ValueTo(this Slider slider, float value, float duration) =>
        Tween.To(() => slider.Value, value => slider.Value = value, value, duration).For(slider);

    /// <summary>A material belongs to no object, so whoever starts this tween must end it.</summary>
    public static ValueTween FloatTo(this Material material, ShaderProperty property, float value, float duration) =>
        Tween.To(() => material.GetFloat(property), value => material.SetFloat(property, value), value, duration);

    /// <summary>
    /// Returns the same tween, so that calls such as Eased or OnComplete can follow.
    /// </summary>
    static ValueTween For(this ValueTween tween, Scenes.SceneBehaviour target)
    {
        // Advance checks the owner before it moves the tween, so the getter and setter aren't
        // called on a destroyed object. The tween then ends with its kill callback but without its
        // completion callback. Within a sequence, such a tween is skipped and the rest plays on.
        tween.Owner = target.Object;
        return tween;
    }
}
