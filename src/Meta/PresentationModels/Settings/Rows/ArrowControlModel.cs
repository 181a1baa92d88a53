namespace Pexa.Meta.PresentationModels;

/// <summary>One of several named options; its value is the place in the list. The ends do not wrap.</summary>
public sealed class ArrowControlModel(
    int value,
    IReadOnlyList<LabelModel> options,
    ILabelModel? nameLabel,
    bool showToggles = false
) : RegulatoryElementPresentationModel(Math.Clamp(value, 0, options.Count - 1), nameLabel)
{
    public override PoolableComponentType Type => PoolableComponentType.SettingsArrows;

    /// <summary>A dot for each option shows where in the list it stands.</summary>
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
