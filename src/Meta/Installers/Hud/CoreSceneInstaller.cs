/*
 * Sets up the container of a match scene and links it to the running match. MatchClientHost owns a
 * stage of its own, and the receivers, cameras and input provider are looked up there through
 * FromMatch instead of being constructed. The remaining bindings build on these, with variants
 * chosen by whether the match earns rewards and whether the meta part is skipped. A second
 * installer binds the session info in the session's container, which outlasts the scene.
 */
using Engine.Cameras;
using Pexa.Client.Bootstrap;
using Pexa.Client.Camera;
using Pexa.Client.Input;
using Pexa.Client.UI;
using Pexa.Client.UI.BattleUI;
using Pexa.Common.Messages;
using Pexa.Meta.PresentationModels.Core.SessionInfo;
using Pexa.Meta.Presenters.Hud;

namespace Pexa.Meta.Installers;

/// <summary>Binds the scene of a match: the receivers of its events, the display that shows them, and the way back to
/// the menus.</summary>
[InstallIn(Contexts.Core)]
public sealed class CoreSceneInstaller(ContentFolder content, SessionOptions options, ISceneHistoryHolder history)
    : Installer
{
    /// <summary>Whether the match gives no rewards. Matches that were started from the launcher for developers only do
    /// if the player has a ticket, because the meta server doesn't know the others.</summary>
    bool EarnsNothing =>
        options.SkipsMeta
        || history.PrevScene == DebugMatchmakingSceneLoader.SceneName
            && ClientEntryPoint.LaunchOptions is { PlayerCredentials.TicketSecret.IsEmpty: true };

    public override void InstallBindings()
    {
        BindMatch();

        // SkipsMeta alone is enough for the dummy. Otherwise both other conditions must hold:
        // after the debug scene, a launch with an empty ticket secret gets the dummy, but null
        // launch options don't match the pattern and get the real provider.
        if (EarnsNothing)
            Container.Single<DummyFightResultProvider>();
        else
            Container.Single<FightResultProvider>();
        Container.Single<CoreSceneNavigator>();
        Container.Single<LeaveMatchPopupProvider>();
        Container.Single<GameFlowToSessionInfoBridge>().Eager();
        Container.Single<CoreGameRestarterBehaviourSetter<StopClientGameMessage, DisposeCoreWorldMessage>>().Eager();

        Container.Single<CorePreloaderService>().Eager();
        Container.Single<CoreAssetPreloader>().Eager();
        Container.Single(_ => EnvironmentDeathCardTable.Read(content));
        Container
            .Single<CoreUIStateProvider>()
            .With(options.SkipsMeta ? CoreUIShowState.ShowAll : CoreUIShowState.HideDebugUI);
        Container.Single<EquippedItemPanelPresentationModelFactory>();
        // HudRehearsal creates a death screen of its own from this factory.
        Container.Factory<DeathScreenModel>();
        Container.Single<CoreUIPresentationModel>();
        Container.Single<FightCursorService>().Eager();
        Container.Single<TeamMateNotices>().Eager();
        Container.InScene<CoreUIPresenter>();
        // Its constructor takes the HUD presenter and six of the receivers bound in BindMatch, so
        // those bindings must stay.
        Container.Single<HudRehearsal>();
        Container.Single<PlayerPictures>();
        Container.Single<NextCurtain>();
    }

    void BindMatch()
    {
        // AndSelf makes the host available under its own class, by which FromMatch asks for it.
        Container.Single<MatchClientHost>().AndSelf().Eager();
        FromMatch<IEquippedItemInfoEventReceiver>();
        FromMatch<IGameFlowEventReceiver>();
        FromMatch<IGameModeUIEventReceiver>();
        FromMatch<IGameScoreUIEventReceiver>();
        FromMatch<IRoundResultUIEventReceiver>();
        FromMatch<IPreloaderEventReceiver>();
        FromMatch<ILeaderboardEventReceiver>();
        FromMatch<IUIClickEventReceiver>();
        FromMatch<IPlayerDeathEventReceiver>();
        FromMatch<IAssetPreloaderEventReceiver>();
        FromMatch<IPlayerTimersEventReceiver>();
        FromMatch<ICustomizationWheelEventReceiver>();
        FromMatch<IEmojiEventReceiver>();
        FromMatch<ICrashlyticsSetKeyReceiver>();
        FromMatch<IBattleInfoEventReceiver>();
        FromMatch<INetworkStatusEventReceiver>();
        FromMatch<CustomizationSelectedSlotContainer>();
        FromMatch<CamerasList>();
        FromMatch<CameraInputProvider>();
    }

    /// <summary>
    /// Looks up T on the host's stage when the binding is resolved, not during installation, so T
    /// must be there by then.
    /// </summary>
    void FromMatch<T>()
        where T : class => Container.Single(scene => scene.Get<MatchClientHost>().Stage.Find<T>()!).As<T>();
}

[InstallIn(Contexts.Session, InstallStep.Services)]
public sealed class SessionInfoInstaller : Installer
{
    public override void InstallBindings() => Container.Single<SessionInfoProvider>();
}
