using System.Reactive.Disposables;
using Engine.Audio;
using Engine.Rendering;
using Engine.UI;
using Pexa.Client.UI;
using Pexa.Client.UI.BattleUI;
using Pexa.Common.Player;
using Pexa.Meta.Platform.MetaInputService;
using Pexa.Meta.Presenters;
using Pexa.Meta.Presenters.Hud;
using Pexa.Meta.Presenters.Settings;

namespace Pexa.Meta.Installers;

/// <summary>Shows what appears only later in a match once behind the loading screen, one thing after the other. What is
/// shown for the first time takes long: its methods are compiled, its letters drawn and its pictures handed to the
/// driver. The match would stop for that.</summary>
public sealed class HudRehearsal(
    CoreUIPresenter hud,
    UserInterface ui,
    IPreloaderProvider preloader,
    IPreloaderEventReceiver match,
    IModuleFactory modules,
    IFactory<DeathScreenModel> deathScreens,
    IRoundResultUIEventReceiver roundResult,
    IGameFlowEventReceiver flow,
    IGameScoreUIEventReceiver score,
    ILeaderboardEventReceiver leaderboard,
    IUIClickEventReceiver clicks,
    IInputDeviceDetector devices,
    GamePlayUIStatesConfig statesConfig,
    CoreLeaderboardConfig leaderboardConfig
) : ITickable, IDisposable
{
    /// <summary>Frames for which each thing is shown. Some are still transparent in the first.</summary>
    const int Frames = 2;

    const string AnyText = "TeamMode";
    static readonly Skin AnyHero = new() { Id = 1 };
    static readonly PickupSkin AnyToy = new() { PickupId = 0, SkinId = -1 };

    readonly Queue<IDisposable> _shown = [];
    readonly CompositeDisposable _deathScreen = [];
    Queue<Func<IDisposable>>? _missing;
    bool _isDone;

    public void Tick()
    {
        // When a level is loaded, the driver gives up what is not shown at that moment.
        var isCovered = preloader.IsPreloaderShown;
        if (_isDone || _missing == null && !(isCovered && match.IsLevelLoaded.Value))
            return;
        _missing ??= Begin();
        if (_shown.Count >= Frames || _missing.Count == 0)
            _shown.Dequeue().Dispose();
        if (_missing.TryDequeue(out var show))
            _shown.Enqueue(show());
        if (!isCovered || _shown.Count == 0)
            Dispose();
    }

    /// <summary>Hides what is still shown, and ends the rehearsal.</summary>
    public void Dispose()
    {
        _isDone = true;
        while (_shown.TryDequeue(out var last))
            last.Dispose();
        _deathScreen.Dispose();
        ui.Picture.DrawsHiddenCanvases = false;
    }

    /// <summary>Returns what has to be shown. Each begins a frame after the one before.</summary>
    Queue<Func<IDisposable>> Begin()
    {
        ui.Picture.DrawsHiddenCanvases = true;
        var death = deathScreens.Create();
        return new([
            () => ShowKiller(death),
            ShowSettings,
            () =>
                Show(
                    hud.RoundResultLabel,
                    new RoundResultLabelPresentationModel(isPlayerPassedState: true, hasPlayerPassed: true)
                ),
            ShowRoundResult,
            ShowLeaderboard,
            () =>
                Show(
                    hud.RoundResultLabel,
                    new RoundResultLabelPresentationModel(isPlayerPassedState: false, hasPlayerPassed: false)
                ),
            () => Show(hud.Spectator, new SpectatorPresentationModel(flow, score, devices, clicks)),
            ShowReconnecting,
            () => ShowFall(death),
        ]);
    }

    /// <summary>Shows a widget without its sounds, until the result is disposed.</summary>
    static IDisposable Show<T>(BaseControl<T> widget, T model)
        where T : class
    {
        var sounds = new List<SoundEmitter>();
        widget.Object.FindAll(sounds);
        sounds.RemoveAll(sound => !sound.PlaysOnEnable);
        sounds.ForEach(sound => sound.PlaysOnEnable = false);
        widget.SetBindingAndSetActive(model);
        return Disposable.Create(() =>
        {
            widget.SetBindingAndSetActive(null);
            sounds.ForEach(sound => sound.PlaysOnEnable = true);
        });
    }

    /// <summary>Shows the death card until all else has been shown, since the killer's hero comes some frames after
    /// it.</summary>
    IDisposable ShowKiller(DeathScreenModel death)
    {
        _deathScreen.Add(Show(hud.DeathScreen, death));
        _deathScreen.Add(Disposable.Create(death.SetHiddenState));
        _deathScreen.Add(death);
        death.SetKilledByPlayerState(default, default, AnyHero, AnyToy, index: 0, timeStep: 0);
        return Disposable.Empty;
    }

    static IDisposable ShowFall(DeathScreenModel death)
    {
        death.SetSuicideState(index: 0);
        return Disposable.Empty;
    }

    IDisposable ShowSettings()
    {
        var screen = (CoreSettingsModulePresenter)modules.Create(ModuleName.Settings);
        screen.SavesChanges = false;
        screen.OnOpen();
        return Disposable.Create(screen.Object.Destroy);
    }

    IDisposable ShowRoundResult()
    {
        var shown = Show(hud.RoundResult, new RoundResultPresentationModel(roundResult, flow, statesConfig));
        hud.RoundResult.Teams.SetBinding(
            new CommonCollectionModel([
                AnyTeam(RoundResultPlayerState.Solo, isNamed: false),
                AnyTeam(RoundResultPlayerState.Coop, isNamed: true),
            ])
        );
        return shown;
    }

    static RoundResultTeamInfoPresentationModel AnyTeam(RoundResultPlayerState state, bool isNamed)
    {
        var player = new RoundResultPlayerModel { Name = AnyText, Skin = AnyHero };
        var row = new RoundResultPlayerInfoPresentationModel(player, state);
        return new(new CommonCollectionModel([row]), new BaseTeamInfo(AnyText, Color.White, false), isNamed);
    }

    IDisposable ShowLeaderboard()
    {
        var model = new CoreLeaderboardPanelPresentationModel(
            leaderboard,
            leaderboardConfig,
            devices,
            shown: true,
            showBackground: true
        );
        return new CompositeDisposable(Show(hud.Leaderboard, model), model);
    }

    IDisposable ShowReconnecting()
    {
        hud.Reconnecting.Active = true;
        return Disposable.Create(() => hud.Reconnecting.Active = false);
    }
}
