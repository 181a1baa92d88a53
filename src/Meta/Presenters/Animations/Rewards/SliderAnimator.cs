namespace Pexa.Meta.Presenters.Animations;

/// <summary>Moves a slider to a value over time.</summary>
public sealed class SliderAnimator : TweenAnimator
{
    readonly ReactiveEvent<Unit> _onFinished = new();

    public float Delay { get; set; }
    public float Time { get; set; } = 0.3f;
    public Slider Slider { get; set; } = null!;
    public IObservable<Unit> OnFinished => _onFinished;

    /// <param name="setter">Called with each value on the way to the target, without its fraction.</param>
    public void Animate(float current, float target, float min, float max, Action<float> setter)
    {
        Slider.Min = min;
        Slider.Max = max;
        Slider.Value = current;
        InitSequence()
            .Append(Delay)
            .Append(Tween.To(() => current, Show, target, Time))
            .Append(() => _onFinished.Raise(Unit.Default));

        void Show(float value)
        {
            Slider.Value = value;
            setter(MathF.Truncate(value));
        }
    }
}
