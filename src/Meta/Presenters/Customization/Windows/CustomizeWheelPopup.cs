/*
 * Binds the dialog for placing an item on the wheel, and adds key control to the wheel's own
 * pointer and stick input. The hover flags of the cell models are the shared state: Step changes
 * them, HoveredSlot derives the slot from them, and ShowPicked moves the item's picture there. The
 * dialog keeps no index of its own, so pointer, stick and keys can't disagree about the slot.
 */
namespace Pexa.Meta.Presenters.Modules.Customization;

/// <summary>
/// Dialog in which the player puts an item into a slot of the wheel. The item's card is shown beside the wheel.
/// </summary>
public sealed class CustomizeWheelPopup : StaticDialogControl<CustomizeWheelDialogData>
{
    IVirtualPromptButtonFactory _promptButtons = null!;
    IReadOnlyList<IWheelCellPresentationModel> _cells = [];

    public CardHolder CardPlace { get; set; } = null!;
    public LabelControl Description { get; set; } = null!;
    public RarityLabelControl ItemRarity { get; set; } = null!;
    public CustomizationWheelMenuControl Wheel { get; set; } = null!;

    /// <summary>Shows the item in the slot that is pointed at.</summary>
    public WheelCellContentControl Picked { get; set; } = null!;

    [States(typeof(CustomizeWheelWindowState))]
    public StateSwitcher Switcher { get; set; } = null!;
    public ButtonControl Remove { get; set; } = null!;

    /// <summary>Index of the slot that is pointed at; -1 if there is none.</summary>
    int HoveredSlot => _cells.ToList().FindIndex(cell => cell.OnHover.Value);

    public void SetDependency(IVirtualPromptButtonFactory promptButtons) => _promptButtons = promptButtons;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        CardPlace.SetBinding(DialogModel.SelectedCardModel);
        Description.SetBinding(DialogModel.DescriptionLabel);
        ItemRarity.SetBinding(DialogModel.SelectedCardRarity);
        Picked.SetBinding(DialogModel.SelectedContent);
        Switcher.SwitchState(DialogModel.State);
        modelBindings.Add(DialogModel.WheelModel.Subscribe(wheel => ShowWheel(wheel, modelBindings)));
        modelBindings.Add(DialogModel.Button.Subscribe(Remove.SetBindingAndSetActive));

        // A stick points directly at a slot, while keys move from slot to slot.
        var stepHint = new BottomPanelHintInfo("customize_wheel_next_slot", ShowBottomPanelHintType.OnlyKeyboard);
        // Only the key for the next slot carries a hint, so the pair takes one entry in the bottom
        // panel, and just for keyboards.
        modelBindings.Add(Presses(UiKeyCommand.LeftSection, hint: null).Subscribe(_ => Step(-1)));
        modelBindings.Add(Presses(UiKeyCommand.RightSection, stepHint).Subscribe(_ => Step(1)));
        var choices = Presses(UiKeyCommand.Continue, new(BottomPanelConsts.SELECT, ShowBottomPanelHintType.Always));
        // The filter drops presses while no slot is pointed at; otherwise _cells[-1] would throw.
        modelBindings.Add(choices.Where(_ => HoveredSlot >= 0).Subscribe(_ => _cells[HoveredSlot].Click()));
    }

    void ShowWheel(ICustomizationWheelMenuPresentationModel wheel, CompositeDisposable bindings)
    {
        // Set before the hover subscriptions, because ShowPicked finds the slot through _cells and
        // may run as soon as OnHover is subscribed to.
        _cells = wheel.Cells;
        Wheel.SetBinding(wheel);
        foreach (var cell in _cells)
            bindings.Add(cell.OnHover.Subscribe(_ => ShowPicked()));
    }

    /// <summary>
    /// Runs on each hover change of a cell. The picture is hidden first, so it stays hidden if no
    /// slot is left, and otherwise appears only when it has been moved.
    /// </summary>
    void ShowPicked()
    {
        Picked.Object.Active = false;
        if (HoveredSlot < 0)
            return;
        // The position is copied without conversion, so Picked has to be anchored in the same way
        // as the cells for the two to coincide.
        Picked.Object.Get<RectTransform>()!.AnchoredPosition = Wheel
            .Cells[HoveredSlot]
            .Object.Get<RectTransform>()!
            .AnchoredPosition;
        Picked.Object.Active = true;
    }

    IObservable<Vector2> Presses(UiKeyCommand key, BottomPanelHintInfo? hint) =>
        _promptButtons.Create(key, repeatOnHold: false, Object, hint, ClickSoundType.Common).OnClick();

    void Step(int slots)
    {
        // Worked out before the loop, which changes the hover flags that HoveredSlot reads. Adding
        // the count keeps the remainder from being negative: with 8 slots, a step of -1 from slot
        // 0 gives (0 - 1 + 8) % 8 = 7, and a step of 1 from slot 7 gives 0. If no slot is pointed
        // at, both directions start at slot 0.
        var next = HoveredSlot < 0 ? 0 : (HoveredSlot + slots + _cells.Count) % _cells.Count;
        foreach (var cell in _cells)
            cell.OnHoverExit();
        _cells[next].OnHoverEnter();
    }
}
