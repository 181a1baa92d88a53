using Pexa.Common.Player;
using Pexa.Platform;

namespace Pexa.Meta.PresentationModels;

// The wheel of taunts and emojis. It is open while its key is held. Releasing the key over a cell uses that cell.
public sealed partial class CoreUIPresentationModel
{
    readonly ReactiveProperty<bool> _customizationWheelButtonState = new(true);
    readonly SerialDisposable _wheelButtonCooldown = new();
    IObservable<ICoreWheelMenuPresentationModel?>? _wheelMenu;
    int? _selectedSlot;

    public IReadOnlyReactiveProperty<bool> CustomizationWheelButtonState => _customizationWheelButtonState;

    public IObservable<ICoreWheelMenuPresentationModel?> WheelMenu =>
        _wheelMenu ??= wheel.OnUpdate.NowAndOnEach(BuildWheel).Switch().Reuse(withBehavior: true);

    public IObservable<bool> ShowBackgroundTint =>
        WheelMenu
            .Select(menu => menu?.Shown ?? Observable.Return(false))
            .Switch()
            .StartWith(false)
            .DistinctUntilChanged();

    IObservable<ICoreWheelMenuPresentationModel?> BuildWheel() =>
        Observable.Create<ICoreWheelMenuPresentationModel?>(observer =>
        {
            if (wheel.WheelSlots.Count == 0)
            {
                observer.OnNext(null);
                return Disposable.Empty;
            }

            WheelCellPresentationModel[] cells =
            [
                .. Enumerable
                    .Range(0, WheelSlot.MaxSlots)
                    .Select(slot => CellOf(wheel.WheelSlots.ElementAtOrDefault(slot))),
            ];
            var menu = new CoreWheelMenuPresentationModel(cells);
            var subscriptions = new CompositeDisposable(cells.Select(FollowHover));
            observer.OnNext(menu);

            var keySubscription = new SerialDisposable();
            subscriptions.Add(
                State
                    .Select(state =>
                        state is GameFlowUiState.Prepare or GameFlowUiState.CountDown or GameFlowUiState.Play
                    )
                    .DistinctUntilChanged()
                    .Subscribe(isAllowed =>
                    {
                        keySubscription.Disposable = null;
                        ShowWheel(menu, false);
                        if (isAllowed)
                            keySubscription.Disposable = Streams
                                .Watch(() => controls.UI.ShowWheel.IsPressed)
                                .Subscribe(isHeld => OnWheelKey(menu, isHeld));
                    })
            );
            subscriptions.Add(keySubscription);
            subscriptions.Add(menu);
            return subscriptions;
        });

    /// <summary>Creates the cell of a slot. An item that this client's
    /// rules don't know leaves the cell empty.</summary>
    WheelCellPresentationModel CellOf(WheelSlot slot)
    {
        var type = slot.CustomizationType switch
        {
            PlayerSetup.TauntSlots => CustomizationWheelType.Taunt,
            PlayerSetup.EmojiSlots => CustomizationWheelType.Emoji,
            var other => (CustomizationWheelType)other,
        };
        var item = mediator.FindWheelItem(slot.Id, type);
        return new WheelCellPresentationModel(
            item == null ? null : new WheelCellContentPresentationModel(item.ImagePath, item.Rarity, type)
        );
    }

    IDisposable FollowHover(WheelCellPresentationModel cell, int slot) =>
        cell.OnHover.Subscribe(isHovered =>
        {
            cell.SetHighlight(isHovered);
            if (isHovered)
                _selectedSlot = slot;
            else if (_selectedSlot == slot)
                _selectedSlot = null;
        });

    void OnWheelKey(CoreWheelMenuPresentationModel menu, bool isHeld)
    {
        if (isHeld)
            menu.ResetSelectedSlots();
        if (!_customizationWheelButtonState.Value)
            return;

        if (!isHeld && _selectedSlot is { } slot && menu.Cells[slot].ContentModel is { } content)
        {
            RunWheelButtonCooldown();
            if (content.Type == CustomizationWheelType.Emoji)
                menu.SelectEmojiSlot(slot);
            else
            {
                menu.SelectTauntSlot(slot);
                _coreControlsManager.OnCallTaunt();
            }
        }
        ShowWheel(menu, isHeld);
    }

    void ShowWheel(CoreWheelMenuPresentationModel menu, bool isShown)
    {
        menu.Show(isShown);
        if (isShown)
            _coreControlsManager.WheelShow();
        else
            _coreControlsManager.WheelHide();
    }

    void RunWheelButtonCooldown()
    {
        _customizationWheelButtonState.Value = false;
        _wheelButtonCooldown.Disposable = Streams
            .After(statesConfig.CustomizationWheelButtonCooldown)
            .Subscribe(_ => _customizationWheelButtonState.Value = true);
    }
}
