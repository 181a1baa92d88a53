/*
 * Connects one presentation model to the widgets of the HUD. SetDependency has to run before
 * OnStart, which subscribes to the model's streams through Follow so that they end with the HUD.
 * Most streams only bind a widget or switch an object, while the flow state, the countdown, the
 * open module and the stop message have methods of their own. SwitchState and ShowCountdown share
 * _prevState, which decides which of them plays the call to go.
 */
using Pexa.Common.Messages;

namespace Pexa.Meta.Presenters.Hud;

/// <summary>The HUD of a match. It hands the models to its widgets.</summary>
public sealed class CoreUIPresenter : UIElementBase
{
    const string CALM_WHEEL_BUTTON_STATE = "Calm";
    const string INACTIVE_WHEEL_BUTTON_STATE = "Inactive";

    ICoreUIPresentationModel _model = null!;
    IVirtualPromptButtonFactory _virtualPromptButtonFactory = null!;
    /// <summary>
    /// The state that SwitchState handled last, or null before the first. Inside SwitchState it is
    /// the state before the new one; ShowCountdown reads it as the current state.
    /// </summary>
    GameFlowUiState? _prevState;

    public StateSwitcher Switcher { get; set; } = null!;
    public GameTimeLabelControl Clock { get; set; } = null!;
    public ProgressLabelControl Searching { get; set; } = null!;
    public ReadyGoPopUpAnimation ReadyGo { get; set; } = null!;
    public StampAnimator Countdown { get; set; } = null!;
    public Label CountdownNumber { get; set; } = null!;
    public RoundResultLabelControl RoundResultLabel { get; set; } = null!;
    public RoundResultControl RoundResult { get; set; } = null!;
    public GameModeDescriptionControl Rule { get; set; } = null!;
    public CurrentGameScoreLabelControl Score { get; set; } = null!;
    public HurryUpLabelControl HurryUp { get; set; } = null!;
    public QualifiedPlayerControl Qualified { get; set; } = null!;
    public SpectatorControl Spectator { get; set; } = null!;
    public CoreLeaderboardPanelControl Leaderboard { get; set; } = null!;
    public DeathScreenControl DeathScreen { get; set; } = null!;
    public CoreWheelMenuControl Wheel { get; set; } = null!;
    public SceneObject WheelTint { get; set; } = null!;
    public StateSwitcher[] WheelButtons { get; set; } = [];
    public TransitionScreenAnimator Wipe { get; set; } = null!;
    public ButtonControl Settings { get; set; } = null!;
    public NetworkStatusControl NetworkStatus { get; set; } = null!;
    public SceneObject Reconnecting { get; set; } = null!;
    public ButtonControl LeaveLostMatch { get; set; } = null!;
    public StateSwitcher[] GameModeSwitchers { get; set; } = [];

    /// <summary>Objects that are hidden while a module is open.</summary>
    public SceneObject[] UnderModules { get; set; } = [];

    /// <summary>Hidden when the match is stopped.</summary>
    public SceneObject Widgets { get; set; } = null!;

    /// <summary>Shown when the match is stopped, as the background of the dialogs that follow.</summary>
    public SceneObject Backdrop { get; set; } = null!;

    public void SetDependency(ICoreUIPresentationModel model, IVirtualPromptButtonFactory virtualPromptButtonFactory)
    {
        _model = model;
        _virtualPromptButtonFactory = virtualPromptButtonFactory;
    }

    protected override void OnStart()
    {
        Follow(_model.GameTime, Clock.SetBinding);
        Follow(_model.LastSeconds, Clock.Animator.Tick);
        Follow(_model.SearchingLabel, Searching.SetBindingAndSetActive);
        // Followed before State, so a number that arrives during the subscription itself finds
        // _prevState still null, and a 0 then calls nobody.
        Follow(_model.Countdown, ShowCountdown);
        Follow(_model.RoundResult, RoundResult.SetBindingAndSetActive);
        Follow(_model.ShortRoundResult, RoundResultLabel.SetBindingAndSetActive);
        Follow(_model.State, SwitchState);
        Follow(_model.GameModeDescription, Rule.SetBindingAndSetActive);
        Follow(_model.Score, Score.SetBindingAndSetActive);
        Follow(_model.HurryUpLabel, HurryUp.SetBindingAndSetActive);
        Follow(_model.QualifiedPlayer, Qualified.SetBindingAndSetActive);
        Follow(_model.Spectator, Spectator.SetBindingAndSetActive);
        Follow(_model.Leaderboard, Leaderboard.SetBindingAndSetActive);
        Follow(_model.DeathScreen, DeathScreen.SetBindingAndSetActive);
        Follow(_model.WheelMenu, Wheel.SetBindingAndSetActive);
        Follow(_model.ShowBackgroundTint, isShown => WheelTint.Active = isShown);
        // One flag sets the look of all wheel buttons together.
        Follow(
            _model.CustomizationWheelButtonState,
            isReady =>
                Array.ForEach(
                    WheelButtons,
                    button => button.SwitchState(isReady ? CALM_WHEEL_BUTTON_STATE : INACTIVE_WHEEL_BUTTON_STATE)
                )
        );
        // The values of these two streams are ignored; only their arrival counts. The first starts
        // the transition, and the second lets its animation go on.
        Follow(_model.ShowTransitionScreen, _ => Wipe.AnimateOpenTransition(TransitionType.Next));
        Follow(_model.HideTransitionScreen, _ => Wipe.ResumeAnimation());
        Follow(_model.GamePlayState, SwitchGameMode);
        Follow(_model.NetworkStatus, NetworkStatus.SetBindingAndSetActive);
        Follow(_model.IsReconnecting, isReconnecting => Reconnecting.Active = isReconnecting);
        // Bound once and not followed, because the model holds a single button for the whole
        // match.
        LeaveLostMatch.SetBinding(_model.LeaveLostMatchButton);
        Follow(_model.CurrentModule, OnModuleChange);
        // This signal comes from the global broker and not from the model, but it is tied to the
        // HUD's lifetime in the same way.
        Follow(MessageBroker.Default.Receive<StopClientGameMessage>(), _ => OnGameStopped());
        BindSettingsButton();
    }

    /// <summary>
    /// Puts the subscription into OnDestroyDisposables. A bare Subscribe would leave the model
    /// calling widgets of a HUD that is gone.
    /// </summary>
    void Follow<T>(IObservable<T> models, Action<T> show) => OnDestroyDisposables.Add(models.Subscribe(show));

    void SwitchState(GameFlowUiState state)
    {
        Switcher.SwitchState(state);
        // CountDown shows "Ready", and Play after it calls "Go". Play after Dead is a hero coming
        // back into a running round, so it stays silent.
        if (state == GameFlowUiState.CountDown)
            ReadyGo.PlayReady();
        else if (state == GameFlowUiState.Play && _prevState != GameFlowUiState.Dead)
            CallGo();
        // Has to come last, because the check above needs the state that came before this one.
        _prevState = state;
    }

    /// <summary>
    /// Clears the countdown first, so that its last number doesn't stay on the screen under "Go".
    /// Used by SwitchState for players and by ShowCountdown for spectators.
    /// </summary>
    void CallGo()
    {
        Countdown.Clear();
        ReadyGo.PlayGo();
    }

    void SwitchGameMode(GamePlayUiState state)
    {
        foreach (var switcher in GameModeSwitchers)
            switcher.SwitchState(state);
    }

    /// <summary>
    /// Null means that no module is open, and only then are these objects shown. Passing from one
    /// module straight to another keeps them hidden.
    /// </summary>
    void OnModuleChange(IModule? module)
    {
        foreach (var part in UnderModules)
            part.Active = module == null;
    }

    /// <summary>Shows a number in place of "Ready?", which is still there for whoever comes late. At 0, players are called
    /// by <see cref="SwitchState"/>; a spectator's state stays as it is.</summary>
    void ShowCountdown(int seconds)
    {
        // With 3, 2, 1, 0 the first three are stamped as numbers. The 0 is never shown: it plays
        // "Go" for a spectator and is dropped for others, who get theirs when their state becomes
        // Play.
        if (seconds == 0)
        {
            if (_prevState == GameFlowUiState.Spectator)
                CallGo();
            return;
        }
        ReadyGo.Stop();
        CountdownNumber.Set(seconds);
        Countdown.Play();
    }

    /// <summary>
    /// Works in one direction: nothing in this class brings the widgets back, so the HUD stays like
    /// this until it is destroyed.
    /// </summary>
    void OnGameStopped()
    {
        Widgets.Active = false;
        Backdrop.Active = true;
    }

    /// <summary>
    /// Binds the settings button. On a keyboard, the key for going back clicks it too; on a pad that key belongs to
    /// the hero.
    /// </summary>
    void BindSettingsButton()
    {
        Settings.SetBinding(_model.SettingsButton);
        Follow(_model.SettingsButton.OnClick, _ => _model.TryOpenSettings());

        var back = _virtualPromptButtonFactory.Create(
            UiKeyCommand.Back,
            false,
            Settings.Object,
            clickSoundType: ClickSoundType.Common
        );
        back.SetFilter(skipKeyboard: false, skipGamepad: true);
        // Switch listens only to the stream made for the latest module value. An open module gives
        // Never, so the key does nothing while one is open, and closing it starts a new stream in
        // place of the old one, so presses aren't counted twice. IsRunning is passed as a function
        // so that it can be read after this moment too.
        var presses = _model.CurrentModule.Select(module =>
            module == null ? back.OnClick(() => Settings.IsRunning) : Observable.Never<Vector2>()
        );
        // Clicks the model instead of opening the settings directly, so the key and the button
        // both pass through the OnClick subscription above.
        Follow(presses.Switch(), _ => _model.SettingsButton.Click());
    }
}
