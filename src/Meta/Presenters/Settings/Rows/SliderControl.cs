/*
 * A percentage row that can be dragged, stepped with two buttons, or stepped by held navigation
 * keys while it is selected. Input goes to the model, whose Range and ReactiveValue write back to
 * the bar and the text.
 */
namespace Pexa.Meta.Presenters.Settings;

public sealed class SliderControl : RegulatoryElementControl<SliderControlModel>
{
    const int TicksPerSecond = 10;

    public Slider Bar { get; set; } = null!;
    public PexaTextWrapper Value { get; set; } = null!;
    public Button Reduce { get; set; } = null!;
    public Button Increase { get; set; } = null!;
    public SceneObject SoundIcon { get; set; } = null!;

    /// <summary>Rounds a percentage up.</summary>
    public static int GetIntFromSliderValue(float percent) => (int)MathF.Ceiling(percent);

    protected override void Bind(SliderControlModel model, CompositeDisposable bindings)
    {
        SoundIcon.Active = model.ShowSoundIcon;
        // Subscribed before the value, so that the bar has its limits first if both emit at once.
        bindings.Add(model.Range.Subscribe(ShowRange));
        bindings.Add(model.ReactiveValue.Subscribe(Show));
        // Fractions from the bar are rounded up before they reach the model: 41.2 is passed on as
        // 42.
        bindings.Add(Bar.Changed.Subscribe(value => model.SetValue(GetIntFromSliderValue(value))));
        // Limits the ticking of a drag to one sound per tenth of a second. Changes at 2.31 s and
        // 2.38 s both give 23 and tick once; one at 2.41 s gives 24 and ticks again.
        bindings.Add(
            model
                .Changes.Where(_ => model.IsDragInProgress)
                .Select(_ => (int)(GameHost.Current!.Time.UnscaledElapsed * TicksPerSecond))
                .DistinctUntilChanged()
                .Subscribe(_ => Play("ui/tick"))
        );
        bindings.Add(Bar.DragBegan.Subscribe(_ => model.BeginDrag()));
        bindings.Add(Bar.DragEnded.Subscribe(_ => model.EndDrag()));
        bindings.Add(Reduce.Clicked.Subscribe(_ => model.ReduceValue()));
        bindings.Add(Increase.Clicked.Subscribe(_ => model.IncreaseValue()));
        bindings.Add(
            WhileSelected(UiKeyCommand.NavLeft, repeatOnHold: true, ClickSoundType.Common)
                .Subscribe(_ => model.ReduceValue())
        );
        bindings.Add(
            WhileSelected(UiKeyCommand.NavRight, repeatOnHold: true, ClickSoundType.Common)
                .Subscribe(_ => model.IncreaseValue())
        );
    }

    void ShowRange((int Min, int Max) range)
    {
        Bar.Min = range.Min;
        Bar.Max = range.Max;
    }

    void Show(int percent)
    {
        Bar.Value = percent;
        Value.Text = $"{percent} %";
    }
}
