namespace Pexa.Meta.PresentationModels;

/// <summary>What the middle of the wheel shows. It is a cross while releasing the key would choose nothing.</summary>
public enum WheelCenterState
{
    Default,
    Close,
}

public interface ICoreWheelMenuPresentationModel : ICustomizationWheelMenuPresentationModel
{
    IReadOnlyReactiveProperty<bool> Shown { get; }
    IObservable<WheelCenterState> CenterState { get; }

    /// <summary>Emits the index of the chosen slot, or -1 for none.</summary>
    IObservable<int> OnTauntSelected { get; }

    /// <inheritdoc cref="OnTauntSelected"/>
    IObservable<int> OnEmojiSelected { get; }
}

public sealed class CoreWheelMenuPresentationModel(IReadOnlyList<IWheelCellPresentationModel> cells)
    : BaseWheelMenuPresentationModel(cells),
        ICoreWheelMenuPresentationModel,
        IDisposable
{
    readonly ReactiveProperty<bool> _shown = new();
    readonly ReactiveEvent<int> _onTauntSelected = new();
    readonly ReactiveEvent<int> _onEmojiSelected = new();
    readonly SerialDisposable _unselect = new();

    public override BottomPanelHintInfo? WheelNavigationBottomPanelHintInfo => null;
    public override UiKeyCommand WheelNavigationKeyCommand => UiKeyCommand.RightStickAxis;
    public IReadOnlyReactiveProperty<bool> Shown => _shown;
    public IObservable<int> OnTauntSelected => _onTauntSelected;
    public IObservable<int> OnEmojiSelected => _onEmojiSelected;

    public IObservable<WheelCenterState> CenterState =>
        Cells
            .Select(cell => cell.OnHover.Skip(1).AsSignal())
            .Merge()
            .NowAndOnEach(() =>
                Cells.Any(cell => cell.OnHover.Value) ? WheelCenterState.Default : WheelCenterState.Close
            );

    public void Show(bool show)
    {
        _shown.Value = show;
        LeaveAllCells();
    }

    /// <summary>Hovers the cell in the given direction. It stays hovered only while
    /// this method is called in each frame.</summary>
    public override void SelectCell(Vector2 axis)
    {
        base.SelectCell(axis);
        _unselect.Disposable = Streams.EndOfFrame(1).Subscribe(_ => LeaveAllCells());
    }

    public void SelectTauntSlot(int slotId) => _onTauntSelected.Raise(slotId);

    public void SelectEmojiSlot(int slotId) => _onEmojiSelected.Raise(slotId);

    public void ResetSelectedSlots()
    {
        SelectEmojiSlot(-1);
        SelectTauntSlot(-1);
    }

    public void Dispose()
    {
        _unselect.Dispose();
        _onTauntSelected.Complete();
        _onEmojiSelected.Complete();
    }

    void LeaveAllCells()
    {
        foreach (var cell in Cells)
            cell.OnHoverExit();
    }
}
