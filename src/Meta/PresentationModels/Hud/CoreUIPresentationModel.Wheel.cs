using Pexa.Common.Player;
using Pexa.Platform;

namespace Pexa.Meta.PresentationModels;

// The wheel of taunts and emojis: held open by its key, and used by letting go over a cell.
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
            var build = new CompositeDisposable(cells.Select(FollowHover));
            observer.OnNext(menu);

            var holding = new SerialDisposable();
            build.Add(
                State
                    .Select(state =>
                        state is GameFlowUiState.Prepare or GameFlowUiState.CountDown or GameFlowUiState.Play
                    )
                    .DistinctUntilChanged()
                    .Subscribe(isAllowed =>
                    {
                        holding.Disposable = null;
                        ShowWheel(menu, false);
                        if (isAllowed)
                            holding.Disposable = Streams
                                .Watch(() => controls.UI.ShowWheel.IsPressed)
                                .Subscribe(isHeld => OnWheelKey(menu, isHeld));
                    })
            );
            build.Add(holding);
            build.Add(menu);
            return build;
        });

    /// <summary>What the rules of this client don't know leaves its cell empty.</summary>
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
