namespace Pexa.Meta.PresentationModels;

/// <summary>A percentage from <see cref="Min"/> to <see cref="Max"/>, both included.</summary>
public sealed class SliderControlModel(
    int value,
    int start,
    int length,
    ILabelModel? nameLabel,
    bool showSoundIcon = false
) : RegulatoryElementPresentationModel(Math.Clamp(value, start, start + length), nameLabel)
{
    readonly ReactiveEvent<Unit> _onEndDrag = new();

    public override PoolableComponentType Type => PoolableComponentType.SettingsSlider;
    public int Min => start;
    public int Max => start + length;
    public bool ShowSoundIcon => showSoundIcon;
    public bool IsDragInProgress { get; private set; }
    public IObservable<Unit> OnEndDrag => _onEndDrag;

    public override void IncreaseValue() => SetValue(Math.Min(ReactiveValue.Value + 1, Max));

    public override void ReduceValue() => SetValue(Math.Max(ReactiveValue.Value - 1, Min));

    public void BeginDrag() => IsDragInProgress = true;

    public void EndDrag()
    {
        IsDragInProgress = false;
        _onEndDrag.Raise();
    }
}
