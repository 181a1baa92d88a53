using Pexa.Meta.Models.Navigators;
using Pexa.Meta.Models.Shop;

namespace Pexa.Meta.PresentationModels;

/// <summary>Opens the modules of the menus, and the screens and dialogs that several modules share.</summary>
public interface IMetaNavigator
{
    IReadOnlyReactiveProperty<IModule?> CurrentModule { get; }
    IReadOnlyReactiveProperty<IModule?> PreviousModule { get; }

    /// <summary>The module that the player has selected with the previous/next keys; null once it opens.</summary>
    IReadOnlyReactiveProperty<ModuleName?> QuickSwitchModule { get; }
    IReadOnlyReactiveProperty<int> NavigationDepth { get; }

    /// <summary>
    /// True when the player starts to switch modules with the previous/next keys, false when the module opens.
    /// </summary>
    IObservable<bool> QuickSwitchModuleProcess { get; }

    /// <summary>The transition to another module has ended.</summary>
    IObservable<Unit> ModuleLoadingComplete { get; }

    /// <summary>Opens the module at once, without a transition.</summary>
    void OpenNewModule(ModuleGetter intent, bool addToHistory, Action? onModuleOpened = null);

    /// <summary>
    /// Opens the module with a transition, during which all input is blocked. A request made during a transition is
    /// carried out after it.
    /// </summary>
    /// <param name="middleAction">Runs while the screen is covered.</param>
    void ChangeModule(ModuleName name, Action? middleAction = null);
    void OpenGacha(int? bannerId = null);

    /// <summary>Opens the currency section of the shop.</summary>
    void OnCurrencyButton();
    void TrySwitchModuleUp();
    void TrySwitchModuleDown();

    /// <summary>
    /// Asks the player whether to quit the game. Returns false if the configuration forbids to quit this way.
    /// </summary>
    bool TryExitGame();

    /// <summary>Starts or stops the search for a match. The stream tells whether one is running.</summary>
    IObservable<bool> OnFightButtonClick();
    void LeaveTeam(Action<bool>? callback = null, bool soloMode = false);
    void KickTeammate(long playerId, Action<bool>? onClose = null);

    /// <summary>Shows the next reward that has not been presented yet, if there is one.</summary>
    void OpenReward();
    void OpenRoadmapReward(int rewardIndex);
    void OpenAllRoadmapReward();
    void OpenQuestReward(int questId);
    void OpenFandraPassFreeReward(int level);
    void OpenFandraPassPremiumReward(int level);
    void OpenFandraPassInfiniteReward();
    void OpenFandraPassAllRewards();

    /// <summary>
    /// Called when the player can't afford a price: offers to buy the missing currency, or opens the shop.
    /// </summary>
    /// <param name="onSuccess">Called if the player buys the missing currency in the dialog.</param>
    void CallAdditionalPurchasePopup(pexaDTO.Currency currency, Action? onSuccess = null);
    IObservable<Unit> OnShopBuyButtonClick(ShopOfferModel offer, pexaDTO.ShopType shopType);
    void BuyBattlePassLevels();
    void BuyBattlePass(Action? onComplete = null);
}

public interface IBackNavigator
{
    void OnBackButtonClick();
}

public interface IBaseFullscreenModuleModel
{
    void Back();
}

public abstract class BaseFullscreenModuleModel<TNavigator>(TNavigator navigator) : IBaseFullscreenModuleModel
    where TNavigator : IBackNavigator
{
    protected TNavigator Navigator => navigator;

    public void Back() => navigator.OnBackButtonClick();
}
