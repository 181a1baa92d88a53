namespace Pexa.Meta.Presenters.Animations;

/// <summary>
/// Squashes and tints a picture or a card while it is pressed, and lets it spring back. The area that reacts to the
/// pointer keeps its size. Keys, which have a frame and can be grey, use <see cref="Bounce"/> instead.
/// </summary>
public class ButtonBounceAnimator : TweenAnimator, IPointerDown, IPointerUp
{
    UIAnimationsConfig _uiAnimationsConfig = null!;
    ButtonBounceConfiguration? _configuration;
    Color[] _restColors = [];

    /// <summary>Name of this animation's settings in <see cref="UIAnimationsConfig"/>.</summary>
    public string PressBounce { get; set; } = "Default";

    /// <summary>Rect that is squashed; this object's own if null.</summary>
    public RectTransform? ScalingRect { get; set; }
    public RectTransform? ClickzoneRect { get; set; }
    public Graphic? ClickzoneNonDrawingGraphic { get; set; }
    public float DefaultScale { get; set; } = 1;
    public List<Graphic> HighlightGraphics { get; set; } = [];

    public RectTransform Scaling => ScalingRect ?? Rect;

    public void SetDependency(UIAnimationsConfig config) => _uiAnimationsConfig = config;

    public virtual void OnPointerDown(PointerData pointer) => AnimatePress();

    public virtual void OnPointerUp(PointerData pointer) => AnimateRelease();

    /// <summary>Collects all graphics below this object; a press tints them from now on.</summary>
    public void Bake()
    {
        HighlightGraphics.Clear();
        Object.FindAll(HighlightGraphics);
    }

    /// <summary>Plays press and release at once, for a press that came from a key.</summary>
    public void Kick()
    {
        AnimatePress();
        AnimateRelease();
    }

    public void AnimatePress()
    {
        Object.Get<AppearBounceAnimator>()?.Stop(true);
        ResetScale();
        // If another finger or button holds it already, the graphics are tinted. Their own colours are restored
        // first, or the tint would be remembered in their stead.
        if (_configuration != null)
            foreach (var (graphic, color) in HighlightGraphics.Zip(_restColors))
                graphic.Color = color;
        _configuration = _uiAnimationsConfig.GetButtonBounceConfiguration(PressBounce);
        if (_configuration is not { } settings)
            return;
        var press = InitSequence()
            .Append(ScaleTo(new Vector2(DefaultScale * settings.PressedScaleMultiplier), settings.PressDuration));
        _restColors = [.. HighlightGraphics.Select(graphic => graphic.Color)];
        foreach (var graphic in HighlightGraphics)
        {
            var tinted = Color.Lerp(
                graphic.Color,
                settings.HighlightColor,
                Math.Clamp(settings.HighlightColor.A, 0, 1)
            );
            press.Join(graphic.ColorTo(tinted.WithAlpha(graphic.Color.A), settings.PressDuration));
        }
    }

    public void AnimateRelease()
    {
        ResetScale();
        if (_configuration is not { } settings)
            return;
        _configuration = null;
        var peak = new Vector2(DefaultScale) + settings.ReleaseBounceStretching;
        var release = InitSequence().Append(ScaleTo(peak, settings.ReleaseDuration).Eased(settings.ReleaseBounceCurve));
        foreach (var (graphic, color) in HighlightGraphics.Zip(_restColors))
            release.Join(graphic.ColorTo(color, settings.ReleaseDuration));
    }

    protected override void OnDisabled()
    {
        // Restores the colours; otherwise an object that is disabled while it is pressed would come back tinted.
        AnimateRelease();
        ResetScale();
    }

    void ResetScale()
    {
        Stop(true);
        SetScale(new Vector2(DefaultScale));
    }

    ValueTween ScaleTo(Vector2 scale, float duration) =>
        Tween.To(() => Scaling.Scale.AsVector2(), SetScale, scale, duration);

    void SetScale(Vector2 scale)
    {
        Scaling.Scale = new Vector3(scale, 1);
        ClickzoneRect?.Scale = new Vector3(Vector2.One / scale, 1);
        var padding = Scaling.Size * (scale - Vector2.One) / (2 * scale);
        ClickzoneNonDrawingGraphic?.HitPadding = new Vector4(padding, padding.X, padding.Y);
    }
}
