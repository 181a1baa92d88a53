/*
 * Models one cell of an item wheel, whose content is fixed at creation while hover and highlight
 * change. State is derived from the highlight and the currentElement flag; hover is a separate
 * signal and doesn't affect it. Clicks are only passed on through OnClick, for the owner to act
 * on.
 */
namespace Pexa.Meta.PresentationModels;

public enum WheelCellState
{
    Default,
    Highlight,

    /// <summary>The cell holds the item that the player is about to move.</summary>
    Switch,
}

public interface IWheelCellContentPresentationModel
{
    string ImagePath { get; }
    int RarityId { get; }
    CustomizationWheelType Type { get; }
}

public sealed record WheelCellContentPresentationModel(string ImagePath, int RarityId, CustomizationWheelType Type)
    : IWheelCellContentPresentationModel;

public interface IWheelCellPresentationModel : IHoverModel
{
    /// <summary>Null for an empty slot.</summary>
    IWheelCellContentPresentationModel? ContentModel { get; }
    IObservable<WheelCellState> State { get; }
    void Click();
}

public sealed class WheelCellPresentationModel(IWheelCellContentPresentationModel? content, bool currentElement = false)
    : IWheelCellPresentationModel
{
    readonly ReactiveEvent<Unit> _onClick = new();
    readonly ReactiveProperty<bool> _onHover = new();
    readonly ReactiveProperty<bool> _highlighted = new();

    public IWheelCellContentPresentationModel? ContentModel => content;
    public IObservable<Unit> OnClick => _onClick;
    public IReadOnlyReactiveProperty<bool> OnHover => _onHover;
    /// <summary>
    /// Highlight hides the Switch mark without erasing it: a cell with currentElement set goes from
    /// Switch to Highlight and back to Switch.
    /// </summary>
    public IObservable<WheelCellState> State =>
        _highlighted.Select(isOn => isOn ? WheelCellState.Highlight : StateWithoutHighlight);

    WheelCellState StateWithoutHighlight => currentElement ? WheelCellState.Switch : WheelCellState.Default;

    public void Click() => _onClick.Raise();

    public void SetHighlight(bool highlighted) => _highlighted.Value = highlighted;

    /// <summary>
    /// The wheel's SelectCell calls this or OnHoverExit on each cell every time, so both must bear
    /// repeated calls.
    /// </summary>
    public void OnHoverEnter() => _onHover.Value = true;

    public void OnHoverExit() => _onHover.Value = false;
}
