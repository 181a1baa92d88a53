/*
 * Opens and closes a side menu and keeps an input block queued for as long as it is open. Show
 * creates the block and Unblock removes it, whether the menu is closed by a button, by the model
 * or by the end of the binding. The field that holds the block also tells whether the menu is
 * open. Gamepad input moves the selection in the model, not in this view.
 */
using Kestro.UIBlocker;
using Pexa.Utils.GridNavigator;

namespace Pexa.Meta.Presenters;

/// <summary>
/// The button in the corner of the lobby and the menu that it slides out. While the menu is open, nothing else takes
/// input.
/// </summary>
public sealed class LobbySettingsControl : BaseControl<ILobbySettingsModel>
{
    public const string SETTINGS_BLOCKER_REASON = "Open Settings";
    const float DeadZone = 0.35f;

    IUIBlockerDataQueue _blocker = null!;
    IInputDeviceDetector _inputDeviceDetector = null!;
    IVirtualPromptButtonFactory _virtualPromptButtons = null!;
    /// <summary>
    /// The block that is queued now, or null while the menu is closed.
    /// </summary>
    UIBlockData? _blockData;

    public Button Open { get; set; } = null!;
    public List<Button> Close { get; set; } = [];
    public MenuSettingsButtonControl Profile { get; set; } = null!;
    public MenuSettingsButtonControl Settings { get; set; } = null!;
    public MenuSettingsButtonControl Help { get; set; } = null!;
    public MenuSettingsButtonControl Exit { get; set; } = null!;
    public SideMenuAnimator Menu { get; set; } = null!;
    public bool CanUseHotKey => _blockData != null;

    /// <summary>
    /// The model is bound last, because OnModelUpdate uses the detector and the prompt factory, and
    /// Hide may need the blocker.
    /// </summary>
    public void SetDependency(
        IUIBlockerDataQueue blocker,
        IInputDeviceDetector inputDeviceDetector,
        IVirtualPromptButtonFactory virtualPromptButtons,
        ILobbySettingsModel model
    )
    {
        _blocker = blocker;
        _inputDeviceDetector = inputDeviceDetector;
        _virtualPromptButtons = virtualPromptButtons;
        SetBinding(model);
    }

    /// <summary>
    /// Can be called on a closed menu, where Unblock has nothing to do.
    /// </summary>
    public void Hide()
    {
        Menu.InstantHide();
        Unblock();
    }

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        var model = Model;
        // Each binding starts with a closed menu, and drops a block left by the one before.
        Hide();
        // If the binding ends while the menu is open, the block must go too, or the rest of the
        // interface would stay without input.
        modelBindings.Add(Disposable.Create(Unblock));
        modelBindings.Add(Open.Clicked.Subscribe(_ => Show()));
        modelBindings.Add(Close.Select(button => button.Clicked).Append(model.OnHide).Merge().Subscribe(_ => Hide()));
        // Covers a switch to the gamepad while the menu is open; Show covers a gamepad that is
        // already in use. A closed menu ignores the switch.
        modelBindings.Add(
            _inputDeviceDetector
                .CurrentDeviceType.Where(device => CanUseHotKey && device.IsGamepad())
                .Subscribe(_ => model.SelectFirst())
        );
        Bind(Profile, model.ProfileButton, modelBindings);
        Bind(Settings, model.SettingsButton, modelBindings);
        Bind(Help, model.HelpButton, modelBindings);
        Bind(Exit, model.ExitButton, modelBindings);

        var stick = _virtualPromptButtons.Create(
            UiKeyCommand.LeftStickAxis,
            repeatOnHold: true,
            Menu.Object,
            BottomPanelHintInfo.BottomPanelNavigationHint,
            ClickSoundType.Common
        );
        modelBindings.Add(stick.OnClickDirection(null, DeadZone).Subscribe(Move));
    }

    static void Bind(MenuSettingsButtonControl entry, IMenuSettingsButtonModel model, CompositeDisposable modelBindings)
    {
        entry.SetBinding(model);
        modelBindings.Add(model.IsHidden.Subscribe(isHidden => entry.Object.Active = !isHidden));
    }

    /// <summary>
    /// The menu is a single column, so other directions do nothing.
    /// </summary>
    void Move(GridNavDirection direction)
    {
        if (direction == GridNavDirection.Up)
            Model.SelectPrev();
        else if (direction == GridNavDirection.Down)
            Model.SelectNext();
    }

    void Show()
    {
        if (_inputDeviceDetector.CurrentDeviceType.Value.IsGamepad())
            Model.SelectFirst();
        Menu.AnimateShow();
        // If Open is raised twice, the first block has to leave the queue before the field is
        // overwritten, as nothing else could remove it later.
        Unblock();
        _blockData = new UIBlockerBuilder()
            .BlockAll()
            .AddToUnblocked(Menu.Object, includeChilds: true)
            .Build(SETTINGS_BLOCKER_REASON);
        _blocker.Enqueue(_blockData, UIBlockQueuePriority.Default);
    }

    void Unblock()
    {
        if (_blockData is not { } block)
            return;
        // Cleared before the call, so that code which runs during Dequeue already finds the menu
        // closed, and a nested Unblock returns at once.
        _blockData = null;
        _blocker.Dequeue(block);
    }
}
