using Engine.Input;

namespace Pexa.Meta.Presenters.Animations;

/// <summary>
/// Lets something glow and grow while the pointer is over it, and for as long as the mouse button is held after that.
/// </summary>
public class ButtonHoverAnimator : TweenAnimator, IPointerEnter, IPointerExit
{
    bool _isShowingEffect,
        _isHovered;

    /// <summary>
    /// Rect that grows; if null, the one that this object's <see cref="ButtonBounceAnimator"/> squashes.
    /// </summary>
    public RectTransform? ScalingRect { get; set; }
    public CanvasGroup? Glow { get; set; }
    public float DefaultScale { get; set; } = 1;
    public float GlowTargetAlpha { get; set; } = 1;
    public float ScaleMultiplier { get; set; } = 1.02f;
    public float ScaleChangeDuration { get; set; } = 0.1f;
    public float GlowFadeDuration { get; set; } = 0.15f;

    ButtonBounceAnimator? BounceAnimator => Object.Get<ButtonBounceAnimator>();
    RectTransform? Scaling => ScalingRect ?? BounceAnimator?.Scaling;

    public virtual void OnPointerEnter(PointerData pointer)
    {
        _isHovered = true;
        if (!_isShowingEffect)
            AnimateShowHoverEffect();
    }

    public virtual void OnPointerExit(PointerData pointer) => _isHovered = false;

    public void InstantlyHideHoverEffect()
    {
        Stop();
        _isShowingEffect = false;
        Glow?.Alpha = 0;
        Glow?.Object.Active = false;
        SetRestScale(DefaultScale);
        Scaling?.Scale = new Vector3(DefaultScale);
    }

    public void AnimateShowHoverEffect()
    {
        _isShowingEffect = true;
        Glow?.Object.Active = true;
        AnimateTo(GlowTargetAlpha, DefaultScale * ScaleMultiplier);
    }

    public void AnimateHideHoverEffect()
    {
        _isShowingEffect = false;
        AnimateTo(0, DefaultScale).OnComplete(() => Glow?.Object.Active = false);
    }

    protected override void OnEnabled()
    {
        _isHovered = false;
        InstantlyHideHoverEffect();
    }

    protected override void OnFrame(in FrameTime time)
    {
        if (_isShowingEffect && !_isHovered && !UserInterface.Of(Stage.Picture).Devices.IsDown(MouseButton.Left))
            AnimateHideHoverEffect();
    }

    /// <summary>Tells the bounce animator the size that a press springs back to, if both scale the same rect.</summary>
    void SetRestScale(float scale)
    {
        if (BounceAnimator is not { } bounce || bounce.Scaling != Scaling)
            return;
        bounce.Stop();
        bounce.DefaultScale = scale;
    }

    Sequence AnimateTo(float alpha, float scale)
    {
        SetRestScale(scale);
        var change = InitSequence();
        if (Glow != null)
            change.Join(Glow.FadeTo(alpha, GlowFadeDuration).Eased(Ease.InOutSine));
        if (Scaling is { } scaled)
            change.Join(scaled.ScaleTo(scale, ScaleChangeDuration).Eased(Ease.InOutSine));
        return change;
    }
}
