namespace Pexa.Meta.Presenters.Animations;

/// <summary>Squashes and tints something while it is pressed, and lets it spring back. What can be hit keeps its size.
/// For pictures and cards, which have no frame and are never grey; keys have a <see cref="Bounce"/>.</summary>
public class ButtonBounceAnimator : TweenAnimator, IPointerDown, IPointerUp
{
    UIAnimationsConfig _uiAnimationsConfig = null!;
    ButtonBounceConfiguration? _configuration;
    Color[] _restColors = [];

    /// <summary>The name of its numbers in the configuration.</summary>
    public string PressBounce { get; set; } = "Default";

    /// <summary>Its own object unless given.</summary>
    public RectTransform? ScalingRect { get; set; }
    public RectTransform? ClickzoneRect { get; set; }
    public Graphic? ClickzoneNonDrawingGraphic { get; set; }
    public float DefaultScale { get; set; } = 1;
    public List<Graphic> HighlightGraphics { get; set; } = [];

    public RectTransform Scaling => ScalingRect ?? Rect;

    public void SetDependency(UIAnimationsConfig config) => _uiAnimationsConfig = config;

    public virtual void OnPointerDown(PointerData pointer) => AnimatePress();

    public virtual void OnPointerUp(PointerData pointer) => AnimateRelease();

    /// <summary>All graphics below it are tinted from now on.</summary>
    public void Bake()
    {
        HighlightGraphics.Clear();
        Object.FindAll(HighlightGraphics);
    }

    /// <summary>Lets it spring as after a press, for one by a key.</summary>
    public void Kick()
    {
        AnimatePress();
        AnimateRelease();
    }

    public void AnimatePress()
    {
        Object.Get<AppearBounceAnimator>()?.Stop(true);
        Rest();
        // Held by another finger or button already, it would take the tint for its own colours.
        if (_configuration != null)
            foreach (var (graphic, color) in HighlightGraphics.Zip(_restColors))
                graphic.Color = color;
        _configuration = _uiAnimationsConfig.GetButtonBounceConfiguration(PressBounce);
        if (_configuration is not { } look)
            return;
        var press = InitSequence()
            .Append(ScaleTo(new Vector2(DefaultScale * look.PressedScaleMultiplier), look.PressDuration));
        _restColors = [.. HighlightGraphics.Select(graphic => graphic.Color)];
        foreach (var graphic in HighlightGraphics)
        {
            var tinted = Color.Lerp(graphic.Color, look.HighlightColor, Math.Clamp(look.HighlightColor.A, 0, 1));
            press.Join(graphic.ColorTo(tinted.WithAlpha(graphic.Color.A), look.PressDuration));
        }
    }

    public void AnimateRelease()
    {
        Rest();
        if (_configuration is not { } look)
            return;
        _configuration = null;
        var peak = new Vector2(DefaultScale) + look.ReleaseBounceStretching;
        var release = InitSequence().Append(ScaleTo(peak, look.ReleaseDuration).Eased(look.ReleaseBounceCurve));
        foreach (var (graphic, color) in HighlightGraphics.Zip(_restColors))
            release.Join(graphic.ColorTo(color, look.ReleaseDuration));
    }

    protected override void OnDisabled()
    {
        // One that goes while it is held would come back tinted.
        AnimateRelease();
        Rest();
    }

    void Rest()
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
