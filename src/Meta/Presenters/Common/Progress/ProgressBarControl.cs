/*
 * Drives a slider and a "value / max" label from a progress stream. Each value goes through Show,
 * which either sets the slider directly or, if both the model and the view support it, starts an
 * animation that gets SetLabel as its callback.
 */
namespace Pexa.Meta.Presenters.Common;

public class ProgressBarControl : BaseControl<IProgressBarPresentationModel>
{
    /// <summary>
    /// Maximum for the label only; 0 means that the slider's maximum is used.
    /// </summary>
    float _realMaxValue;

    public Slider Slider { get; set; } = null!;
    public StateSwitcher? Switcher { get; set; }
    public PexaTextWrapper? Title { get; set; }
    public SliderAnimator? Animator { get; set; }

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        var animated = Model as IProgressBarWithAnimationPresentationModel;
        if (animated != null && Animator != null)
            modelBindings.Add(Animator.OnFinished.Subscribe(_ => animated.FinishAnimation()));
        // Stopped before the subscription below, which may start a new animation at once.
        Animator?.Stop();
        modelBindings.Add(Model.CurrentProgress().Subscribe(value => Show(value, animated)));
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Animator?.Stop();
    }

    void Show(float value, IProgressBarWithAnimationPresentationModel? animated)
    {
        Slider.Min = Model.MinValue;
        // A maximum below the minimum is replaced to keep the range valid: 5 and 3 give a slider
        // from 5 to 6.
        Slider.Max = Model.MaxValue < Model.MinValue ? Model.MinValue + 1 : Model.MaxValue;
        _realMaxValue = animated?.RealMaxValue ?? 0;
        if (animated != null && Animator != null)
            Animator.Animate(animated.StartAnimationValue, value, Model.MinValue, Model.MaxValue, SetLabel);
        else
            Slider.Value = value;
        SetLabel(Model.LabelValue);
        if (Model.State != null)
            Switcher?.SwitchState(Model.State);
    }

    void SetLabel(float value)
    {
        // With a slider up to 100 and a real maximum of 250, the value 40 reads "40 / 250". If the
        // maximum isn't positive, the value stands alone.
        var max = _realMaxValue == 0 ? Slider.Max : _realMaxValue;
        Span<char> text = stackalloc char[48];
        int length;
        if (max > 0)
            text.TryWrite(CultureInfo.InvariantCulture, $"{value} / {max}", out length);
        else
            value.TryFormat(text, out length, provider: CultureInfo.InvariantCulture);
        Title?.SetFixedString(text[..length]);
    }
}
