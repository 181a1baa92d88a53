namespace Pexa.Meta.PresentationModels;

/// <summary>
/// A row that selects one of several named options with two arrows. Its value is the index of the option. The arrows
/// stop at the ends.
/// </summary>
public sealed class ArrowControlModel(
    int value,
    IReadOnlyList<LabelModel> options,
    ILabelModel? nameLabel,
    bool showToggles = false
) : RegulatoryElementPresentationModel(Math.Clamp(value, 0, options.Count - 1), nameLabel)
{
    public override PoolableComponentType Type => PoolableComponentType.SettingsArrows;

    /// <summary>Whether to show a row of dots, one for each option, with the selected one highlighted.</summary>
    public bool ShowToggles => showToggles;

    public int MaxValue => options.Count - 1;
    public bool LeftMoveBlocked => ReactiveValue.Value <= 0;
    public bool RightMoveBlocked => ReactiveValue.Value >= MaxValue;

    public LabelModel GetNameLabel(int index) => options[index];

    public void Left()
    {
        if (!LeftMoveBlocked)
            ReduceValue();
    }

    public void Right()
    {
        if (!RightMoveBlocked)
            IncreaseValue();
    }
}
