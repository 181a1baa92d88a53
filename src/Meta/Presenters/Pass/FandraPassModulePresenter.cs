/*
 * Binds the season pass model to its views when the module starts, and turns device changes, a
 * claim key and the stick into calls on that model. The views hold no pass logic: the model
 * publishes what to show, and the input handlers only tell it what was pressed. SetDependency has
 * to run first, because OnModuleStart and CreateLabelModel read the injected fields. The
 * subscriptions go into OnDestroyDisposables, so they last as long as the presenter.
 */
using Pexa.Meta.Models.Navigators;
using Pexa.Utils.GridNavigator;

namespace Pexa.Meta.Presenters.Pass;

/// <summary>The module of the season pass: its hero on the left, its two tracks of rewards on the right.</summary>
public sealed class FandraPassModulePresenter : ModulePresenter
{
    IFandraPassModuleModel _model = null!;
    IInputDeviceDetector _devices = null!;
    IVirtualPromptButtonFactory _prompts = null!;

    public FandraPassRoadmapControl Track { get; set; } = null!;
    public ButtonControl CollectAll { get; set; } = null!;
    public ButtonControl BuyPass { get; set; } = null!;
    public FandraPassVisualInfoControl Season { get; set; } = null!;
    public TimerLabelControl TimeRemaining { get; set; } = null!;

    [States(FandraPassModuleModel.FANDRA_PASS_AVAILABLE, FandraPassModuleModel.FANDRA_PASS_PURCHASED)]
    public StateSwitcher Ownership { get; set; } = null!;

    public override ModuleName ModuleName => ModuleName.FandraPass;

    public void SetDependency(
        IFandraPassModuleModel model,
        IInputDeviceDetector devices,
        IVirtualPromptButtonFactory prompts
    )
    {
        _model = model;
        _devices = devices;
        _prompts = prompts;
    }

    protected override ILabelModel CreateLabelModel() =>
        LabelModel.Alias(ModuleName.ToString(), $"{_model.FandraPassVisualModel.SeasonNumber}");

    protected override void OnModuleStart()
    {
        OnDestroyDisposables.Add(_model.OnExpired.Subscribe(_ => _model.ReturnToLobby()));
        OnDestroyDisposables.Add(_model.RoadmapModel.Subscribe(Track.SetBinding));
        OnDestroyDisposables.Add(_model.ClaimAllRewardsButton.Subscribe(CollectAll.SetBindingAndSetActive));
        OnDestroyDisposables.Add(_model.BuyPass.Subscribe(BuyPass.SetBinding));
        OnDestroyDisposables.Add(_model.BuyButtonState.Subscribe(Ownership.SwitchState));
        Season.SetBinding(_model.FandraPassVisualModel);
        TimeRemaining.SetBinding(_model.TimeRemaining);

        OnDestroyDisposables.Add(_devices.CurrentDeviceType.Subscribe(FollowDevice));
        AddClaimKey();
        AddStickNavigation();
    }

    /// <summary>
    /// Touch clears the selection, while a gamepad gets a first item for the stick to start from.
    /// Other devices, such as keyboard and mouse, leave the selection as it is.
    /// </summary>
    void FollowDevice(InputDeviceType device)
    {
        if (device == InputDeviceType.Touch)
            _model.Unselect();
        else if (device is InputDeviceType.Xbox or InputDeviceType.PlayStation)
            _model.SelectFirst();
    }

    void AddClaimKey()
    {
        var hint = new BottomPanelHintInfo("collect", ShowBottomPanelHintType.Always);
        // Each value replaces the inner stream, and Switch listens to the newest one only. While
        // nothing is selected that is Never, so a press can't reach ClickCurrentSelected.
        var presses = _model.AnyItemSelected.Select(isSelected =>
            isSelected
                ? _prompts.Create(UiKeyCommand.Continue, false, Object, hint, ClickSoundType.Common).OnClick()
                : Observable.Never<Vector2>()
        );
        OnDestroyDisposables.Add(presses.Switch().Subscribe(_ => _model.ClickCurrentSelected()));
    }

    /// <summary>
    /// Lets the stick move the selection. It rests after the last claim, until there is something to claim again.
    /// </summary>
    void AddStickNavigation()
    {
        var hint = new BottomPanelHintInfo("pass_hint_navigate", ShowBottomPanelHintType.OnlyGamepad);
        // Created once and shared by the switches below; only the subscription to its directions
        // comes and goes.
        var stick = _prompts.Create(UiKeyCommand.LeftStickAxis, true, Object, hint, ClickSoundType.Common);
        // The first value is dropped and true takes its place, so the stick works at the start
        // even if nothing can be claimed. With false, true, false from the model, the stick is
        // live until the last false.
        var moves = _model
            .HaveUnclaimedObservable.Skip(1)
            .StartWith(true)
            .Select(canMove => canMove ? stick.OnClickDirection() : Observable.Never<GridNavDirection>());
        OnDestroyDisposables.Add(moves.Switch().Subscribe(_model.NavigateTo));
    }
}
