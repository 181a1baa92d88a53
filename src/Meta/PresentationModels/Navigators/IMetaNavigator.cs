using Pexa.Meta.Models.Navigators;
using Pexa.Meta.Models.Shop;

namespace Pexa.Meta.PresentationModels;

/// <summary>The one way to another module, and to the screens and dialogs that several modules share.</summary>
public interface IMetaNavigator
{
    IReadOnlyReactiveProperty<IModule?> CurrentModule { get; }
    IReadOnlyReactiveProperty<IModule?> PreviousModule { get; }

    /// <summary>Where the keys for stepping through the modules point, until it opens.</summary>
    IReadOnlyReactiveProperty<ModuleName?> QuickSwitchModule { get; }
    IReadOnlyReactiveProperty<int> NavigationDepth { get; }

    /// <summary>True when such a step begins, false when it is over.</summary>
    IObservable<bool> QuickSwitchModuleProcess { get; }

    /// <summary>A wipe has ended.</summary>
    IObservable<Unit> ModuleLoadingComplete { get; }

    /// <summary>At once, without a wipe.</summary>
    void OpenNewModule(ModuleGetter intent, bool addToHistory, Action? onModuleOpened = null);

    /// <summary>Behind a wipe, with all input blocked. What is asked for during one follows after it.</summary>
    /// <param name="middleAction">Runs while the screen is covered.</param>
    void ChangeModule(ModuleName name, Action? middleAction = null);
    void OpenGacha(int? bannerId = null);

    /// <summary>To the currencies of the shop.</summary>
    void OnCurrencyButton();
    void TrySwitchModuleUp();
    void TrySwitchModuleDown();

    /// <summary>Asks the player whether to leave; false where the game may not be left so.</summary>
    bool TryExitGame();

    /// <summary>Starts or stops the search for a match; tells whether one is running.</summary>
    IObservable<bool> OnFightButtonClick();
    void LeaveTeam(Action<bool>? callback = null, bool soloMode = false);
    void KickTeammate(long playerId, Action<bool>? onClose = null);

    /// <summary>Shows the next reward that waits, if any.</summary>
    void OpenReward();
    void OpenRoadmapReward(int rewardIndex);
    void OpenAllRoadmapReward();
    void OpenQuestReward(int questId);
    void OpenFandraPassFreeReward(int level);
    void OpenFandraPassPremiumReward(int level);
    void OpenFandraPassInfiniteReward();
    void OpenFandraPassAllRewards();

    /// <summary>Offers a way to a price that the wallet is short of.</summary>
    /// <param name="onSuccess">When the rest was bought on the spot.</param>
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
