/*
 * Works out whether a hero can be upgraded, and turns that into a button, a tooltip or a dialog.
 * SelectOrUpdateHero stores the hero and the resulting VisualState, and Click acts on that stored
 * state. If an upgrade is possible, a dialog asks first; its confirmation sends the command, and
 * the celebration window is queued once the command reports back. The button is built separately,
 * from a state computed afresh whenever the level or prestige changes. SelectOrUpdateHero must
 * therefore be called after each change, so that the press matches what the button shows.
 */
using Pexa.Meta.Models.Hero;
using Pexa.Meta.Models.Prestige;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Below the highest level, the state combines two independent checks, cards and currency. At the
/// highest level cards no longer count, and the prestige rules decide.
/// </summary>
public enum VisualStateUpgrade
{
    /// <summary>The next prestige level waits for more heroes at their highest level.</summary>
    Inactive,
    NoCardsNoCurrency,
    NoCardsHaveCurrency,
    HaveCardsNoCurrency,
    HaveCardsHaveCurrency,
    PrestigeNoTokens,
    PrestigeHaveTokens,
    /// <summary>
    /// Both the highest level and the highest prestige are reached. Click has no case for it, so a
    /// press does nothing.
    /// </summary>
    MaxLvl,
}

/// <summary>The button that raises a hero's level, and after the last level their prestige. Call
/// <see cref="SelectOrUpdateHero"/> before using anything else.</summary>
public interface ICustomizationUpgradeModel
{
    IReadOnlyReactiveProperty<VisualStateUpgrade> VisualState { get; }
    IObservable<IButtonModel> ButtonModel { get; }
    IProgressBarPresentationModel ProgressBarModel { get; }

    /// <summary>Tooltips that explain why a press did nothing.</summary>
    IObservable<TooltipData> ShowTooltip { get; }

    /// <summary>Sets the hero to upgrade. Call it again when the hero or the wallet changes.</summary>
    void SelectOrUpdateHero(IReadOnlyHeroUnitModel hero);
}

public sealed class CustomizationUpgradeModel(
    IMediator mediator,
    IReadOnlyStateContainer<Player> container,
    IDialogDataQueue dialogs,
    IUpgradeWindowModelFactory upgradeWindows,
    RarityConfig rarityConfig,
    ILocalizationProvider localization,
    IMetaNavigator navigator
) : ICustomizationUpgradeModel, IDisposable
{
    const string UPGRADE = "upgrade_action";
    const string MAX_LEVEL = "max_level_button";
    const string PRESTIGE_BLOCK_BUTTON = "prestige_block_button";
    const string NO_CARDS_HEADER = "tooltip_not_enough_cards_header";
    const string NO_CARDS_DESCRIPTION = "tooltip_not_enough_cards_description";
    const string NO_CURRENCY_HEADER = "tooltip_not_enough_currency_header";
    const string NO_CURRENCY_DESCRIPTION = "tooltip_not_enough_currency_description";
    const string PRESTIGE_LOCK_HEADER = "prestige_lock_tooltip_header";
    const string PRESTIGE_TOKEN_HEADER = "prestige_tokens_tooltip_header";
    const string PRESTIGE_TOKEN_DESCRIPTION = "prestige_tokens_tooltip_description";
    const UiKeyCommand Key = UiKeyCommand.OptionalButton1;

    readonly ReactiveEvent<TooltipData> _showTooltip = new();
    readonly ReactiveProperty<VisualStateUpgrade> _visualState = new();
    /// <summary>
    /// Holds the subscription to the latest upgrade. A new one replaces and disposes the one
    /// before, and disposing the model keeps an upgrade that is still running from queuing its
    /// window.
    /// </summary>
    readonly SerialDisposable _runningUpgrade = new();
    IReadOnlyHeroUnitModel _hero = null!;

    public IReadOnlyReactiveProperty<VisualStateUpgrade> VisualState => _visualState;
    public IObservable<TooltipData> ShowTooltip => _showTooltip;
    /// <summary>
    /// Each read builds a new bar from the counts of that moment, for example 30 of 50 cards. Read
    /// it again after the cards change.
    /// </summary>
    public IProgressBarPresentationModel ProgressBarModel =>
        new ProgressBarPresentationModel(_hero.Cards, LevelUp.CardsToLevelUp, state: "Default");

    /// <summary>
    /// Defer reads _hero at the time of subscription, not when the property is read, so the hero
    /// must be set before anyone subscribes. The stream keeps watching that same object: after a
    /// switch to another hero, subscribe again.
    /// </summary>
    public IObservable<IButtonModel> ButtonModel =>
        CollectionObservableHelper.CreateCollectionObservable<IButtonModel, Unit>(
            (subscriptions, observer, _) =>
            {
                var button = CreateButton();
                subscriptions.Add(button.OnClick.Subscribe(_ => Click()));
                observer.OnNext(button);
            },
            Observable.Defer(() => ObserveLevelAndPrestige(_hero))
        );

    /// <summary>Price and number of cards for the next level. Both are zero if the rules define none.</summary>
    HeroLevelUpSettings LevelUp => mediator.Dispatch(new HeroQuery.GetHeroLevelUpSettings(_hero)) ?? new([], 0);
    /// <summary>
    /// The query takes the prestige that the hero has now, not the one they would reach.
    /// </summary>
    IReadOnlyList<pexaDTO.Currency> PrestigeCost =>
        mediator.Dispatch(new PrestigeQuery.GetPrestigeLvlUpCost(_hero.Prestige));
    PrestigeLevelBlockerModel PrestigeBlocker =>
        mediator.Dispatch(new PrestigeQuery.GetPrestigeLevelBlocker(_hero.Prestige));
    /// <summary>
    /// Having exactly the required number is enough. Where the rules define no next level, the
    /// requirement is zero and this is true even without cards.
    /// </summary>
    bool HasCards => _hero.Cards >= LevelUp.CardsToLevelUp;

    /// <summary>
    /// The hero has to be stored first, because GetState and the properties it uses read _hero.
    /// </summary>
    public void SelectOrUpdateHero(IReadOnlyHeroUnitModel hero)
    {
        _hero = hero;
        if (hero.IsUnlocked.Value)
            _visualState.Value = GetState();
    }

    public void Click()
    {
        switch (_visualState.Value)
        {
            case VisualStateUpgrade.Inactive:
                var reason = mediator.Dispatch(new PrestigeQuery.GetPrestigeLockTooltip(_hero.Prestige));
                Explain(PRESTIGE_LOCK_HEADER, LabelModel.FromLabelWithPlaceholderModel(reason, localization)!);
                break;
            case VisualStateUpgrade.NoCardsNoCurrency or VisualStateUpgrade.NoCardsHaveCurrency:
                Explain(NO_CARDS_HEADER, LabelModel.Alias(NO_CARDS_DESCRIPTION));
                break;
            case VisualStateUpgrade.HaveCardsNoCurrency:
                Explain(NO_CURRENCY_HEADER, LabelModel.Alias(NO_CURRENCY_DESCRIPTION));
                break;
            case VisualStateUpgrade.PrestigeNoTokens:
                Explain(PRESTIGE_TOKEN_HEADER, LabelModel.Alias(PRESTIGE_TOKEN_DESCRIPTION));
                break;
            case VisualStateUpgrade.HaveCardsHaveCurrency:
                AskForLevelUp(_hero);
                break;
            case VisualStateUpgrade.PrestigeHaveTokens:
                AskForPrestige(_hero);
                break;
        }
    }

    public void Dispose()
    {
        _visualState.Dispose();
        _runningUpgrade.Dispose();
    }

    /// <summary>
    /// Level and prestige are watched as a pair, as an ordinary upgrade changes the former and a
    /// prestige upgrade the latter.
    /// </summary>
    static IObservable<Unit> ObserveLevelAndPrestige(IReadOnlyHeroUnitModel hero) =>
        Streams.Watch(() => (hero.Level, hero.Prestige)).AsSignal();

    VisualStateUpgrade GetState()
    {
        if (_hero.IsMaxLevel)
            return GetPrestigeState();
        var canPay = container.IsEnoughCurrency(LevelUp.Price.Take(1));
        if (HasCards)
            return canPay ? VisualStateUpgrade.HaveCardsHaveCurrency : VisualStateUpgrade.HaveCardsNoCurrency;
        return canPay ? VisualStateUpgrade.NoCardsHaveCurrency : VisualStateUpgrade.NoCardsNoCurrency;
    }

    /// <summary>
    /// The order of the checks matters. With a highest prestige of 5, a hero at 5 gets MaxLvl
    /// before any cost or blocker is looked up. A hero at 4 whose blocker is locked gets Inactive
    /// even if the player has enough tokens, so the button shows the real obstacle.
    /// </summary>
    VisualStateUpgrade GetPrestigeState()
    {
        if (_hero.Prestige >= mediator.Dispatch(new PrestigeQuery.GetPrestigeMaxLevel()))
            return VisualStateUpgrade.MaxLvl;
        if (!PrestigeBlocker.Unlocked)
            return VisualStateUpgrade.Inactive;
        return container.IsEnoughCurrency(PrestigeCost)
            ? VisualStateUpgrade.PrestigeHaveTokens
            : VisualStateUpgrade.PrestigeNoTokens;
    }

    /// <summary>
    /// Calls GetState instead of reading _visualState, which may still hold the state from before
    /// the level or prestige changed.
    /// </summary>
    ButtonModel CreateButton()
    {
        switch (GetState())
        {
            case VisualStateUpgrade.MaxLvl:
                return new(LabelModel.Alias(MAX_LEVEL), Key);
            case VisualStateUpgrade.Inactive:
                // PrestigeBlocker sends a query at each read. Keeping one result makes both
                // numbers on the button, such as 3 of 5, come from the same answer.
                var blocker = PrestigeBlocker;
                return new(
                    LabelModel.Alias(PRESTIGE_BLOCK_BUTTON, $"{blocker.CurrentProgress}", $"{blocker.TargetProgress}"),
                    Key
                );
            case VisualStateUpgrade.PrestigeNoTokens or VisualStateUpgrade.PrestigeHaveTokens:
                // Prestige skips the wallet check. If tokens are missing, Click explains it with a
                // tooltip.
                return CreatePriceButton(PrestigeCost, needsWalletCheck: () => false);
            default:
                // The wallet check offers missing gold to the player. Without enough cards, gold wouldn't help them.
                return CreatePriceButton(LevelUp.Price, needsWalletCheck: () => HasCards);
        }
    }

    ButtonWithPriceCustomizationUpgrade CreatePriceButton(
        IEnumerable<pexaDTO.Currency> price,
        Func<bool> needsWalletCheck
    ) => new(needsWalletCheck, price, mediator, container, navigator, LabelModel.Alias(UPGRADE), Key);

    void Explain(string headerAlias, ILabelModel text) =>
        _showTooltip.Raise(
            new DescriptionTooltipData(LabelModel.Alias(headerAlias), text, DescriptionTooltipSizeType.Small)
        );

    /// <summary>
    /// The hero is passed along instead of being read from _hero later, so the answer applies to
    /// the hero that the dialog showed, even if another has been selected since. The command also
    /// gets the same loot that the dialog displays.
    /// </summary>
    void AskForLevelUp(IReadOnlyHeroUnitModel hero)
    {
        var loot = mediator.Dispatch(new HeroQuery.GetHeroLevelUpReward(hero));
        Ask(hero, loot, LevelUp.Price, () => mediator.Dispatch(new HeroCommand.LevelUpHero(hero, loot)));
    }

    /// <summary>
    /// Here the loot only feeds the dialog and the window, as the command doesn't take it.
    /// DynamicHeroModel must be set, and is called on confirmation, not when the dialog opens.
    /// </summary>
    void AskForPrestige(IReadOnlyHeroUnitModel hero)
    {
        var loot = mediator.Dispatch(new PrestigeQuery.GetPrestigeLevelUpReward(hero.Prestige, hero.HeroId)).Loot;
        Ask(
            hero,
            loot,
            PrestigeCost,
            () => mediator.Dispatch(new PrestigeCommand.LevelUpHeroPrestige(hero.DynamicHeroModel!()))
        );
    }

    /// <summary>
    /// The upgrade comes as a function, so that no command is sent until the player confirms.
    /// </summary>
    void Ask(
        IReadOnlyHeroUnitModel hero,
        pexaDTO.Loot loot,
        IEnumerable<pexaDTO.Currency> price,
        Func<IObservable<Unit>> upgrade
    )
    {
        var rarity = rarityConfig.GetRaritySettings(hero.StaticHeroModel.Rarity);
        dialogs.Enqueue(new UpgradeDialogData(hero, loot, price, mediator, Upgrade, navigator, container, rarity));

        void Upgrade()
        {
            // The window is created before the upgrade, because it remembers the player's progress from before.
            var window = upgradeWindows.Create(hero, loot);
            // The window waits for a value from the command's stream. If the stream fails or ends
            // without one, no window is queued.
            _runningUpgrade.Disposable = upgrade().Subscribe(_ => dialogs.Enqueue(window));
        }
    }
}
