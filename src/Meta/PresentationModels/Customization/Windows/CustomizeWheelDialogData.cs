/*
 * Builds what the wheel window shows for one taunt or emoji and turns clicks into commands. The
 * state picks the description and decides whether a remove button is offered. WheelModel builds
 * its cells from the equipped items each time it is subscribed to, and disposing that subscription
 * detaches the click and hover handlers. The handlers end in SelectWheelSlot or
 * FindAndRemoveCurrentItemSlot, which change the wheel through the mediator, and then close the
 * window.
 */
namespace Pexa.Meta.PresentationModels;

public enum CustomizeWheelWindowState
{
    /// <summary>The item is not on the wheel yet.</summary>
    Select,
    Edit,
}

/// <summary>The window in which a taunt or an emoji is put on a slot of the
/// wheel, moved to another slot, or removed.</summary>
public sealed class CustomizeWheelDialogData(
    int itemId,
    CustomizationWheelType type,
    CustomizeWheelWindowState state,
    IWheelCustomizationCardFactory cardFactory,
    IMediator mediator,
    IReadOnlyStateContainer<Player> stateContainer,
    ILocalizationProvider localization
) : FullScreenPopupData
{
    const string SELECT_DESCRIPTION = "customize_wheel_window_select_description";
    const string SWITCH_DESCRIPTION = "customize_wheel_window_switch_description";
    const string TAUNT_ALIAS = "customize_wheel_taunt_arg";
    const string EMOJI_ALIAS = "customize_wheel_emoji_arg";
    const string REMOVE_BUTTON_ALIAS = "remove_button";
    /// <summary>
    /// Slots are numbered from 0, so the valid slot ids here are 0 to 7.
    /// </summary>
    const int SLOTS_COUNT = 8;

    public override FullScreenDialogType DialogType => FullScreenDialogType.CustomizeWheel;
    public CustomizeWheelWindowState State => state;
    public ICustomizationCardPresentationModel SelectedCardModel =>
        field ??= cardFactory.Create(itemId, type, EmojiCardAnimationType.None, CardSizeType.Customization);
    public string SelectedCardNameAlias => SelectedCardModel.Alias;
    public int SelectedCardRarity => SelectedCardModel.RaritySettings.RarityId;

    /// <summary>The item as its slot on the wheel will show it.</summary>
    public IWheelCellContentPresentationModel SelectedContent =>
        new WheelCellContentPresentationModel(SelectedCardModel.Image, SelectedCardRarity, type);

    public LabelModel DescriptionLabel =>
        LabelModel.Alias(
            state == CustomizeWheelWindowState.Edit ? SWITCH_DESCRIPTION : SELECT_DESCRIPTION,
            localization.Get(type == CustomizationWheelType.Taunt ? TAUNT_ALIAS : EMOJI_ALIAS).Value
        );

    /// <summary>
    /// The cells are a snapshot taken at subscription. A later change of the wheel doesn't reach
    /// them, which suffices because a click on a slot also closes the window.
    /// </summary>
    public IObservable<ICustomizationWheelMenuPresentationModel> WheelModel =>
        Observable.Create<ICustomizationWheelMenuPresentationModel>(observer =>
        {
            var subscriptions = new CompositeDisposable();
            var cells = CreateCells();
            foreach (var (slot, cell) in cells.Index())
            {
                // Subscribed before the handler that closes the window, so that the commands are
                // dispatched while it is still open.
                subscriptions.Add(cell.OnClick.Subscribe(_ => SelectWheelSlot(slot)));
                subscriptions.Add(cell.OnClick.Subscribe(_ => Close()));
                subscriptions.Add(cell.OnHover.Subscribe(cell.SetHighlight));
            }
            observer.OnNext(new CustomizationWheelMenuPresentationModel(cells));
            return subscriptions;
        });

    /// <summary>The button that removes the item. Null if the item isn't on the wheel.</summary>
    public IObservable<IButtonModel?> Button =>
        state == CustomizeWheelWindowState.Select
            ? Observable.Return<IButtonModel?>(null)
            : Observable.Create<IButtonModel?>(observer =>
            {
                var button = new ButtonModel(
                    LabelModel.Alias(REMOVE_BUTTON_ALIAS),
                    UiKeyCommand.OptionalButton1,
                    ButtonState.Red
                );
                observer.OnNext(button);
                // The click handler lives as long as the subscription to Button, since it is what
                // the observable returns for disposal.
                return button.OnClick.Subscribe(_ =>
                {
                    FindAndRemoveCurrentItemSlot();
                    Close();
                });
            });

    public void SelectWheelSlot(int slotId)
    {
        // The item has to leave its old slot first, or it would stand on the wheel twice. Moving
        // it from slot 2 to slot 5 dispatches a removal of 2, then a set of 5. If the item isn't
        // equipped, just the set is sent.
        FindAndRemoveCurrentItemSlot();
        mediator.Dispatch(new CustomizationCommand.SetCustomizeToWheelSlotCommand(slotId, itemId, type));
    }

    public void FindAndRemoveCurrentItemSlot()
    {
        // The slot is looked up in the current state, not in the cells, so a call for an item that
        // isn't equipped does nothing.
        if (stateContainer.State.IsWheelCustomizationEquipped(itemId, type, out var slot))
            mediator.Dispatch(new CustomizationCommand.RemoveCustomizeWheelSlotCommand(slot));
    }

    WheelCellPresentationModel[] CreateCells()
    {
        var equipped = mediator.Dispatch(new CustomizationQuery.GetEquippedWheelCustomization());
        return [.. Enumerable.Range(0, SLOTS_COUNT).Select(CellOf)];

        WheelCellPresentationModel CellOf(int slot)
        {
            // The query result has no entry for an empty slot, which becomes a cell without
            // content.
            if (!equipped.TryGetValue(slot, out var item))
                return new(content: null);
            var content = new WheelCellContentPresentationModel(item.model.ImagePath, item.model.Rarity, item.type);
            // Both type and id must match, since the id alone doesn't tell a taunt from an emoji.
            return new(content, currentElement: item.type == type && item.model.Id == itemId);
        }
    }
}
