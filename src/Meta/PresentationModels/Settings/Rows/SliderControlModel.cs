/*
 * Limits the initial value and single steps to the range, whereas the inherited SetValue stores
 * what it is given.
 */
namespace Pexa.Meta.PresentationModels;

/// <summary>A row with a slider for an integer from <see cref="Min"/> to <see cref="Max"/>, both included.</summary>
public sealed class SliderControlModel(
    int value,
    int start,
    int length,
    ILabelModel? nameLabel,
    bool showSoundIcon = false
) : RegulatoryElementPresentationModel(Math.Clamp(value, start, start + length), nameLabel)
{
    readonly ReactiveEvent<Unit> _onEndDrag = new();
    /// <summary>
    /// The third parameter is a length, not a maximum: start 10 and length 90 give 10 to 100.
    /// </summary>
    readonly ReactiveProperty<(int Min, int Max)> _range = new((start, start + length));

    public override PoolableComponentType Type => PoolableComponentType.SettingsSlider;
    public IObservable<(int Min, int Max)> Range => _range;
    public int Min => _range.Value.Min;
    public int Max => _range.Value.Max;
    public bool ShowSoundIcon => showSoundIcon;
    public bool IsDragInProgress { get; private set; }
    public IObservable<Unit> OnEndDrag => _onEndDrag;

    public override void IncreaseValue() => SetValue(Math.Min(ReactiveValue.Value + 1, Max));

    public override void ReduceValue() => SetValue(Math.Max(ReactiveValue.Value - 1, Min));

    /// <summary>
    /// Leaves the value alone. If it is 80 and the new maximum 50, the next increase sets 50, but a
    /// decrease gives 79.
    /// </summary>
    public void SetRange(int min, int max) => _range.Value = (min, max);

    public void BeginDrag() => IsDragInProgress = true;

    public void EndDrag()
    {
        // Cleared first, so that observers of the event already see the drag as over.
        IsDragInProgress = false;
        _onEndDrag.Raise();
    }
}
