namespace Pexa.Meta.PresentationModels;

/// <summary>A button that rolls the gacha.</summary>
public sealed class GachaButtonPresentationModel(IButtonModel button, int rollsCount, bool ads, ILabelModel? limitLabel)
{
    public const string ACTIVE_STATE = "Default";
    public const string INACTIVE_STATE = "Inactive";

    readonly ReactiveProperty<string> _state = new(ACTIVE_STATE);

    public IButtonModel ButtonModel => button;

    /// <summary>True if the player pays for the roll by watching a video.</summary>
    public bool Ads => ads;
    public ILabelModel? LimitLabel => limitLabel;
    public IObservable<string> State => _state;
    public ILabelModel? RollsCountLabel => ads ? null : LabelModel.Literal($"x{rollsCount}");
    public IObservable<Unit> OnClick => button.OnClick;

    public void SetActiveState(bool isActive)
    {
        button.SetActiveState(isActive);
        _state.Value = isActive ? ACTIVE_STATE : INACTIVE_STATE;
    }
}
