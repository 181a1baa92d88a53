/*
 * Turns a hero's unit and the player state into the streams that a card shows: lock state, level
 * label, progress bar and progress state. Watch reads a value from the hero whenever the state
 * container reports, and the label and bar build on it. FollowProgress feeds the bar and raises
 * the progress state along the way, so in this class ProgressState gets values only while
 * ProgressBar has a subscriber.
 */
using System.Globalization;

namespace Pexa.Meta.PresentationModels;

/// <summary>A hero's card that follows the hero's level, cards and prestige.</summary>
public class BaseHeroCardPresentationModel : HeroPictureCardModel, IHeroCardPresentationModel
{
    protected const string DefaultBarState = "Default";
    static readonly Color DefaultColor = new(1, 1, 0.87f, 1);
    static readonly Color PrestigeColor = new(1, 0.93f, 0, 1);
    readonly ReactiveEvent<HeroCardProgressState> _progressState = new();
    HeroCardState? _forceState;

    public BaseHeroCardPresentationModel(
        IReadOnlyHeroUnitModel unit,
        IReadOnlyStateContainer<Player> stateContainer,
        IMediator mediator,
        RaritySettings raritySettings
    )
        : base(unit, raritySettings)
    {
        StateContainer = stateContainer;
        Mediator = mediator;
    }

    public override CardSizeType SizeType { get; set; } = CardSizeType.Customization;
    public IReadOnlyReactiveProperty<bool> IsUnlocked => HeroUnit.IsUnlocked;
    public virtual IObservable<bool> EnableSoundButton => Observable.Return(false);
    public virtual IObservable<BadgeNotificationModel> Notification =>
        Observable.Return(BadgeNotificationModel.Inactive);
    public virtual IObservable<HeroCardProgressState> ProgressState => _progressState;

    public virtual IObservable<HeroCardState> State =>
        IsUnlocked.Select(isUnlocked => _forceState ?? (isUnlocked ? HeroCardState.Unlocked : HeroCardState.Locked));

    public virtual IObservable<(LabelModel Label, bool IsCommon)> LevelLabel =>
        Watch(hero => hero.Prestige).CombineLatest(Watch(hero => hero.Level), LabelOf);

    public virtual IObservable<IProgressBarWithLabelPresentationModel?> ProgressBar =>
        CollectionObservableHelper.CreateCollectionObservable<IProgressBarWithLabelPresentationModel?, HeroCardState>(
            FollowProgress,
            State
        );

    protected IMediator Mediator { get; }
    protected IReadOnlyStateContainer<Player> StateContainer { get; }

    /// <summary>
    /// The forced state outranks IsUnlocked but is read only when IsUnlocked emits. A call
    /// therefore shows up with the next value or for a new subscriber, not at once.
    /// </summary>
    public virtual void SetUnlocked() => _forceState = HeroCardState.Unlocked;

    public virtual IProgressBarPresentationModel CreateProgressBarModel(float current, float max) =>
        new ProgressBarPresentationModel(current, max, 0, DefaultBarState);

    static (LabelModel, bool) LabelOf(int prestige, int level)
    {
        // Level 11 with prestige 0 gives "11" in the default colour; once prestige is 2, the label
        // is "2" in the prestige colour and the level is no longer shown.
        var isCommon = prestige < 1;
        var text = (isCommon ? level : prestige).ToString(CultureInfo.InvariantCulture);
        return (new LabelModel(text, false, isCommon ? DefaultColor : PrestigeColor, null, style: null), isCommon);
    }

    /// <summary>
    /// Ignores the observed player and reads HeroUnit instead, so the unit has to reflect the same
    /// state as the container.
    /// </summary>
    IObservable<int> Watch(Func<IReadOnlyHeroUnitModel, int> value) => StateContainer.Observe(_ => value(HeroUnit));

    void FollowProgress(
        CompositeDisposable subscriptions,
        IObserver<IProgressBarWithLabelPresentationModel?> bars,
        HeroCardState state
    )
    {
        if (state != HeroCardState.Unlocked)
        {
            _progressState.Raise(HeroCardProgressState.CommonLocked);
            return;
        }

        // Holds the subscription to the card count. A new level replaces it, so two never run side
        // by side, and it ends together with the other subscriptions.
        var cards = new SerialDisposable();
        subscriptions.Add(cards);
        subscriptions.Add(Watch(hero => hero.Level).Subscribe(_ => OnLevel()));
        // Zero is filtered out because OnPrestige removes the bar, which a hero without prestige
        // still needs.
        subscriptions.Add(Watch(hero => hero.Prestige).Where(prestige => prestige != 0).Subscribe(_ => OnPrestige()));

        void OnLevel()
        {
            if (!HeroUnit.IsMaxLevel)
            {
                cards.Disposable = Watch(hero => hero.Cards).Subscribe(count => ShowCards(bars, count));
                return;
            }

            var full = new ProgressBarPresentationModel(1, 1, 0, DefaultBarState);
            bars.OnNext(new ProgressBarWithLabelPresentationModel(full));
            _progressState.Raise(GetProgressState());
        }

        void OnPrestige()
        {
            _progressState.Raise(GetProgressState());
            bars.OnNext(null);
        }
    }

    void ShowCards(IObserver<IProgressBarWithLabelPresentationModel?> bars, int count)
    {
        // The card subscription can still be alive after the hero reaches the maximum level or
        // gains prestige. OnLevel and OnPrestige draw those cases, and a change in cards must not
        // replace their bar.
        if (HeroUnit.Prestige > 0 || HeroUnit.IsMaxLevel)
            return;

        _progressState.Raise(GetProgressState());
        var settings = Mediator.Dispatch(new HeroQuery.GetHeroLevelUpSettings(HeroUnit));
        // Without level-up settings there is no target to measure the cards against, so the bar is
        // removed.
        if (HeroUnit.Cards < 0 || settings == null)
        {
            bars.OnNext(null);
            return;
        }

        // The bar is handed out before its progress is set, so the receiver already has it when
        // SetProgress runs. A hero that is unlocked only through SetUnlocked keeps the starting
        // value.
        var bar = CreateProgressBarModel(HeroUnit.Cards, settings.CardsToLevelUp);
        bars.OnNext(new ProgressBarWithLabelPresentationModel(bar));
        if (IsUnlocked.Value)
            bar.SetProgress(count);
    }

    /// <summary>
    /// Below the maximum level only the cards decide, whatever the prestige. At that level, with a
    /// prestige maximum of 3, prestige 0 gives UpgradeCommonToPrestige or CommonMaxLevel, 2 gives
    /// PrestigeReadyToUpgrade or Prestige, and 3 gives PrestigeMaxLvl.
    /// </summary>
    HeroCardProgressState GetProgressState()
    {
        if (!HeroUnit.IsMaxLevel)
            return Mediator.Dispatch(new HeroQuery.IsEnoughCardsToUpgradeHero(HeroUnit))
                ? HeroCardProgressState.CommonReadyToUpgrade
                : HeroCardProgressState.Common;

        var prestige = HeroUnit.Prestige;
        if (prestige <= 0)
            return CanUpgradePrestige(prestige)
                ? HeroCardProgressState.UpgradeCommonToPrestige
                : HeroCardProgressState.CommonMaxLevel;

        // Tested before CanUpgradePrestige, so that no blocker or cost is looked up once the last
        // prestige is reached.
        if (prestige >= Mediator.Dispatch(new PrestigeQuery.GetPrestigeMaxLevel()))
            return HeroCardProgressState.PrestigeMaxLvl;

        return CanUpgradePrestige(prestige)
            ? HeroCardProgressState.PrestigeReadyToUpgrade
            : HeroCardProgressState.Prestige;
    }

    /// <summary>
    /// Takes the current prestige, not the one to reach. The cost is queried only if the blocker
    /// reports Unlocked, and the player's currency must then cover it.
    /// </summary>
    bool CanUpgradePrestige(int prestige) =>
        Mediator.Dispatch(new PrestigeQuery.GetPrestigeLevelBlocker(prestige)).Unlocked
        && StateContainer.State.IsEnoughCurrency(Mediator.Dispatch(new PrestigeQuery.GetPrestigeLvlUpCost(prestige)));
}
