/*
 * Carries out module changes as animated transitions. ChangeModule, GoTo and OnBackButtonClick
 * first check _block, which is set while a transition runs, and postpone themselves if needed.
 * ChangeWithAnimation then prepares the module, blocks input and hands the animator a callback
 * that updates the path and switches modules. OnTransitionEnded releases the block and starts the
 * postponed request, if any. Initialize opens the lobby as the root, which later navigation builds
 * on.
 */
using Kestro.UIBlocker;
using Kestro.Utils;
using Pexa.Meta.Configs;
using Pexa.Meta.Configs.Settings;
using Pexa.Meta.Infrastructure;
using Pexa.Meta.Models.Navigators;
using Pexa.Meta.Models.Team;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Switches between the modules of the menus. The navigation path holds the lobby and at most one module beyond it.
/// Dependencies from other features are lazy, since most of them need the navigator themselves.
/// </summary>
public sealed partial class MetaNavigator(
    IModuleSwitcher moduleSwitcher,
    IModuleFactory modules,
    NavigationPath path,
    IPreloaderProvider preloader,
    ICharacterRenderer heroes,
    ITransitionScreenAnimator transitionAnimator,
    IUIBlockerDataQueue blockerQueue,
    IMediator mediator,
    IReadOnlyStateContainer<Player> state,
    IDialogDataQueue dialogQueue,
    IApplicationDialogProvider applicationDialogs,
    IAppSettings<FeatureIncludeConfig> features,
    IToastPublisher toasts,
    IPendingCurrencyAnimation pendingAnimation,
    Lazy<IMatchmakingProvider> matchmaking,
    Lazy<ITeamModel> teamModel,
    Lazy<ITeamDialogsFactory> teamDialogs,
    Lazy<IBattleGameModeModel> gameMode,
    Lazy<IAdditionalCurrencyDialogFactory> additionalCurrencyDialogs,
    Lazy<IFandraPassDialogFactory> passDialogs,
    IRewardNavigator? rewardNavigator = null
) : IMetaNavigator, IBackNavigator, IInitializable, IDisposable
{
    public const string CHANGE_MODULE_BLOCK_REASON = "Change module";

    /// <summary>Seconds after which the menus are shown even without the player's hero.</summary>
    const float MaxWaitForHero = 3;

    readonly ReactiveEvent<Unit> _moduleLoadingComplete = new();
    readonly CompositeDisposable _subscriptions = [];

    /// <summary>Blocks all input during a transition; null when there is none.</summary>
    UIBlockData? _block;

    /// <summary>
    /// The last request that was made during the present transition. It is carried out when that ends.
    /// </summary>
    Action? _postponed;

    public IReadOnlyReactiveProperty<IModule?> CurrentModule => moduleSwitcher.CurrentModule;
    public IReadOnlyReactiveProperty<IModule?> PreviousModule => moduleSwitcher.PreviousModule;
    public IReadOnlyReactiveProperty<int> NavigationDepth => path.NavigationDepth;
    public IObservable<Unit> ModuleLoadingComplete => _moduleLoadingComplete;

    /// <summary>
    /// Null until the first module has opened.
    /// </summary>
    ModuleName? CurrentName => CurrentModule.Value?.ModuleName;

    public void Initialize()
    {
        // Each claim leads to another look into the storage, so that rewards still waiting there
        // can follow.
        if (rewardNavigator != null)
            _subscriptions.Add(rewardNavigator.OnRewardClaim.Subscribe(_ => OpenReward()));
        // The first lobby goes straight to the switcher, with no animation and no input block.
        OpenAsRoot(IntentFor(ModuleName.Lobby));
        // Only the first signal counts. A hero loaded or a dialog opened later must not hide a
        // loading screen that was shown for something else.
        _subscriptions.Add(SomethingToSee().Take(1).Subscribe(_ => preloader.Hide()));
    }

    /// <summary>Emits once the lobby's podium isn't empty any more, or a dialog lies over it.</summary>
    IObservable<Unit> SomethingToSee() =>
        Observable.Merge(
            heroes.LoadedStatus().Where(status => status == SkinLoadedStatus.Loaded).AsSignal(),
            dialogQueue.CurrentItem.Where(dialog => dialog != null).AsSignal(),
            Streams.After(MaxWaitForHero, unscaled: true)
        );

    public void OpenNewModule(ModuleGetter intent, bool addToHistory, Action? onModuleOpened = null) =>
        moduleSwitcher.SwitchModule(
            intent,
            _ =>
            {
                // Callers that have already set the path pass false. This runs only after the
                // switch, so a switch that the switcher refuses leaves the history as it was.
                if (addToHistory)
                    path.AddModule(intent);
                onModuleOpened.InvokeSafe();
                ResetQuickSwitch();
                // Rewards stored while another module was open get their turn when the player is
                // back in the lobby.
                if (intent.ModuleName == ModuleName.Lobby)
                    OpenReward();
            }
        );

    public void ChangeModule(ModuleName name, Action? middleAction = null)
    {
        // The whole call is postponed, so the checks below use the module that is open when the
        // transition ends. If the shop is requested again while it is opening, the repeated call
        // finds it current and does nothing.
        if (TryPostpone(() => ChangeModule(name, middleAction)))
            return;
        // Enum.IsDefined rejects numbers cast to ModuleName that match no member. QuestsFandraPass
        // is a member, but isn't opened from here.
        var isNoModule = name == ModuleName.QuestsFandraPass || !Enum.IsDefined(name);
        if (name == CurrentName || isNoModule)
            return;
        // The gacha goes through OpenGacha to get its GachaBannersArgs, here with a null banner.
        // The lobby replaces the whole path, which brings the depth to 1; other modules are placed
        // beyond the root, at depth 2.
        if (name == ModuleName.Gacha)
            OpenGacha();
        else if (name == ModuleName.Lobby)
            ChangeWithAnimation(IntentFor(name), TransitionType.Back, OpenAsRoot, middleAction);
        else
            GoTo(IntentFor(name), middleAction);
    }

    /// <summary>
    /// The current module isn't compared here, unlike in ChangeModule, so a call with another
    /// banner replaces a gacha that is already open.
    /// </summary>
    public void OpenGacha(int? bannerId = null) => GoTo(IntentFor(ModuleName.Gacha, new GachaBannersArgs(bannerId)));

    public void OnCurrencyButton() => GoTo(IntentFor(ModuleName.Shop, new ShopArgs(pexaDTO.ShopType.CurrenciesShop)));

    public void OnBackButtonClick()
    {
        if (TryPostpone(OnBackButtonClick) || CurrentName == ModuleName.Lobby)
            return;
        // The depth counts the root, so going back needs at least 2: the lobby and the module to
        // leave.
        if (path.NavigationDepth.Value < 2)
        {
            Log.Warning("Previous module not found.");
            return;
        }
        // The entry is read now but removed only when the modules are switched. From lobby and
        // shop, the path then shrinks to the lobby, which is opened without being added because it
        // is already there.
        var current = path.GetPathModule()!;
        ChangeWithAnimation(
            path.GetPreviousPathModule()!,
            TransitionType.Back,
            previous =>
            {
                path.RemoveModule(current);
                OpenNewModule(previous, addToHistory: false);
            }
        );
    }

    /// <summary>
    /// Returns true only if the exit popup was requested. It needs the general setting to be on and
    /// the block for this kind of device to be off.
    /// </summary>
    public bool TryExitGame()
    {
        var settings = features.Settings;
        var isBlocked = Device.IsMobile ? settings.ForceBlockExitGamePopupMobile : settings.ForceBlockExitGamePopupPc;
        if (!settings.EnableExitGamePopup || isBlocked)
            return false;
        applicationDialogs.ShowExitGamePopup();
        return true;
    }

    public void Dispose()
    {
        // The postponed request is dropped first, so that an animation ending later doesn't start
        // it. The block is released because it sits in a queue that the navigator doesn't own.
        _postponed = null;
        Unblock();
        _subscriptions.Dispose();
        _switchTimer.Dispose();
        _quickSwitchModule.Dispose();
    }

    ModuleGetter IntentFor(ModuleName name, object? args = null) => new(name, () => modules.Create(name, args));

    void OpenAsRoot(ModuleGetter intent)
    {
        // The path changes before the module does, so observers of NavigationDepth react while the
        // old module is still current.
        path.SetRoot(intent);
        OpenNewModule(intent, addToHistory: false);
    }

    void OpenBeyondRoot(ModuleGetter intent)
    {
        // Going from lobby and shop to the gacha leaves lobby and gacha. The path is rebuilt for
        // this, so the depth passes through 0 and 1 before it settles at 2.
        path.SetClosestRelativeToRoot(intent);
        OpenNewModule(intent, addToHistory: false);
    }

    void GoTo(ModuleGetter intent, Action? middleAction = null)
    {
        if (!TryPostpone(() => GoTo(intent, middleAction)))
            ChangeWithAnimation(intent, TransitionType.Next, OpenBeyondRoot, middleAction);
    }

    /// <summary>
    /// Postpones the request if a transition is running, and returns whether it did. Only the last postponed request is
    /// carried out.
    /// </summary>
    bool TryPostpone(Action request)
    {
        if (_block != null)
            _postponed = request;
        return _block != null;
    }

    void ChangeWithAnimation(
        ModuleGetter intent,
        TransitionType transition,
        Action<ModuleGetter> open,
        Action? middleAction = null
    )
    {
        // Preparation starts ahead of the animation, so that the switch finds the module already
        // created. If the switch comes sooner, ModuleSwitcher creates the module on the spot.
        moduleSwitcher.PrepareModule(intent);
        // Setting _block is what makes TryPostpone hold back further requests. It has to happen
        // before the animation starts, since the animation's end releases it.
        _block = new UIBlockerBuilder().BlockAll().WithWaitingAnimation(false).Build(CHANGE_MODULE_BLOCK_REASON);
        blockerQueue.Enqueue(_block, UIBlockQueuePriority.ModuleAnimation);
        // An error in the module must not keep the transition from ending.
        var change = middleAction + (() => open(intent));
        // A given middleAction runs first, while the old module is still current. Adding to a null
        // delegate yields just the opening step.
        transitionAnimator.AnimateTransition(transition, OnTransitionEnded, change.InvokeSafe);
    }

    void OnTransitionEnded()
    {
        // The request is taken out and the block released before it runs; otherwise it would find
        // _block set and postpone itself again. Listeners hear that this transition is complete
        // before the next one begins.
        var next = _postponed;
        _postponed = null;
        Unblock();
        _moduleLoadingComplete.Raise();
        next?.Invoke();
    }

    void Unblock()
    {
        // Both the end of a transition and Dispose come here, so a second call must find null and
        // do nothing.
        if (_block is not { } block)
            return;
        _block = null;
        blockerQueue.Dequeue(block);
    }
}
