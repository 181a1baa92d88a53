/*
 * Lists heroes as cards, tracks the selected one and keeps the upgrade model, the renderer and the
 * tutorial in step with it. Building the list creates the cards and calls SelectHero, which
 * publishes the hero through _selected; the other streams read from there, so the list has to be
 * built first. A card click or grid navigation takes the same path. Confirming a hero dispatches
 * the choice and leaves for the lobby, while a rebuild goes back to the active hero.
 */
using Engine.Entities;
using Pexa.Meta.Models.Navigators;
using Pexa.Meta.Platform.Audio;
using Pexa.Platform;
using Pexa.Utils.GridNavigator;

namespace Pexa.Meta.PresentationModels;

/// <summary>The locker's tab of heroes: first those that the player owns, then the others. One hero is always
/// selected, and is shown by the renderer.</summary>
public sealed class OrtellsCustomizationSectionModel(
    IReadOnlyStateContainer<Player> state,
    IHeroUnitsCollection heroUnits,
    ICustomizationHeroCardModelsFactory cardFactory,
    IItemSizeProvider sizes,
    IMediator mediator,
    ICustomizationUpgradeModel upgradeModel,
    IMetaNavigator navigator,
    ICustomizationApplyModel applyModel,
    IScreenUtils screenUtils,
    IHeroRendererParamsFactory rendererParams,
    ICharacterRenderer renderer,
    ICustomizationHeroNotificatorUnit badges,
    IMetaTutorialContext tutorial,
    IDialogDataQueue dialogs,
    IMetaAudioPlayer audio
) : BaseCustomizationSectionModel(screenUtils), IDisposable
{
    /// <summary>
    /// Colour of the level number in the progress widget.
    /// </summary>
    static readonly Color DefaultColor = new(1, 1, 0.87f, 1);

    readonly GridNavigator<CustomizationHeroCardPresentationModel> _grid =
        NewGrid<CustomizationHeroCardPresentationModel>(nearestJump: false);
    /// <summary>
    /// Null until BuildList has run, although the type doesn't say so. The streams and SelectedCard
    /// dereference it unchecked.
    /// </summary>
    readonly ReactiveProperty<IReadOnlyHeroUnitModel> _selected = new();
    /// <summary>
    /// Assigning a new subscription disposes the previous one, so just one hero at a time feeds the
    /// upgrade model.
    /// </summary>
    readonly SerialDisposable _upgradeUpdates = new();
    List<CustomizationHeroCardPresentationModel> _allHeroCards = [];

    public int ActiveHeroId => state.State.Formations.ActiveHeroId;

    /// <summary>
    /// The first aspect value isn't skipped here, as OnHeroUnlocked reports unlocks only and can't
    /// be relied on for a first build.
    /// </summary>
    public override IObservable<IRecycleCollectionPresentationModel<IPoolablePresentationModel>> CollectionModel =>
        CollectionObservableHelper.CreateCollectionObservable<
            IRecycleCollectionPresentationModel<IPoolablePresentationModel>,
            Unit
        >(
            (subscriptions, observer, _) => observer.OnNext(BuildList(subscriptions)),
            heroUnits.OnHeroUnlocked.AsSignal().Merge(OnUpdateAspect.AsSignal())
        );

    public override IObservable<string> SelectedItemNameAlias =>
        _selected.Select(hero => hero.StaticHeroModel.NameAlias);
    public override IObservable<int> SelectedElementRarity => _selected.Select(hero => hero.StaticHeroModel.Rarity);
    /// <summary>
    /// A hero who isn't owned is labelled as being at maximum level, which matches the grade that
    /// SetRendererHero shows. For an owned hero the label is hidden, and UpgradeModel and
    /// ProgressPresentationModel take over.
    /// </summary>
    public override IObservable<string?> SelectedElementLevel =>
        _selected.Select(hero => hero.IsUnlocked.Value ? null : "max_level_button");
    public override IObservable<ICustomizationUpgradeModel?> UpgradeModel =>
        _selected.Select(hero => hero.IsUnlocked.Value ? upgradeModel : null);
    public override IObservable<ICustomizationCardsProgressPresentationModel?> ProgressPresentationModel =>
        SelectedHeroUpdates.Select(ProgressOf);
    public override IObservable<IButtonModel?> BottomButtonModel =>
        WithClicks(_selected.Select(ButtonOf), SelectButton, OnClickSelectButton);
    public override IObservable<ILabelModel?> UnlockHint => _selected.Select(UnlockHintOf);

    /// <summary>
    /// Defer gives each subscription its own button. DistinctUntilChanged keeps a change in the
    /// hero's record from emitting the same button again.
    /// </summary>
    public override IObservable<IButtonModel?> CustomizeButton =>
        Observable.Defer(() =>
        {
            var button = new ButtonModel(UiKeyCommand.OptionalButton4);
            var buttons = SelectedHeroUpdates.Select(hero => CanBeStyled(hero) ? button : null).DistinctUntilChanged();
            return WithClicks(buttons, button, () => applyModel.ShowCustomizationWindow(_selected.Value.HeroId));
        });

    /// <summary>Emits the selected hero at each selection, and whenever the
    /// player's record of that hero changes.</summary>
    IObservable<IReadOnlyHeroUnitModel> SelectedHeroUpdates =>
        _selected.Select(hero => ObserveRecord(hero).Select(_ => hero)).Switch();

    /// <summary>
    /// First throws if no card matches. It holds because the list contains owned and locked heroes
    /// alike, so a hero who gets unlocked during a rebuild still has a card.
    /// </summary>
    CustomizationHeroCardPresentationModel SelectedCard =>
        _allHeroCards.First(card => card.Id == _selected.Value.HeroId);

    public override bool IsNextCardNavigationAvailable(GridNavDirection direction) =>
        _grid.MoveBy(SelectedCard, direction) != SelectedCard;

    public override void Navigate(GridNavDirection direction)
    {
        if (IsNextCardNavigationAvailable(direction))
            _grid.MoveBy(SelectedCard, direction).Click();
    }

    public override void OnDeselectSection() => badges.ConsumeAll();

    /// <summary>Lets the player's own hero perform on the other tabs if one was selected who isn't owned.</summary>
    public void ShowOwnedHero()
    {
        // Changes only the renderer; the selection in this section stays. The pattern also fails
        // while nothing has been selected yet.
        if (_selected.Value is { IsUnlocked.Value: false })
            SetRendererHero(heroUnits.CollectionMap[ActiveHeroId]);
    }

    public void Dispose()
    {
        _selected.Dispose();
        _upgradeUpdates.Dispose();
    }

    RecycleCollectionPresentationModel BuildList(CompositeDisposable subscriptions)
    {
        var owned = CardsOf(unlocked: true);
        var locked = CardsOf(unlocked: false);
        // Has to be replaced before SelectHero runs, which marks the cards in this list.
        _allHeroCards = [.. owned, .. locked];
        foreach (var card in _allHeroCards)
        {
            subscriptions.Add(card.OnClick.Subscribe(_ => SelectHero(card)));
            // The cards belong to this build of the list and are disposed together with its
            // subscriptions.
            subscriptions.Add(card);
        }

        var initial = _allHeroCards.Find(card => card.Id == ActiveHeroId);
        if (initial == null)
            Log.Error($"initialSelectedHero is null. Current active hero id == {ActiveHeroId}");
        // The fallback is the first card, which is an owned hero if there is one. It requires at
        // least one hero in the collection.
        SelectHero(initial ?? _allHeroCards[0]);

        var list = new RecycleCollectionPresentationModel(
            LayOut(owned, locked, _grid, sizes),
            keepPosition: true,
            sizes
        );
        // The list opens at its top, and only follows what is selected from then on.
        subscriptions.Add(_selected.Skip(1).Subscribe(_ => Focus(list, SelectedCard)));
        return list;
    }

    List<CustomizationHeroCardPresentationModel> CardsOf(bool unlocked) =>
        [.. heroUnits.GetFilteredCollection(unlocked).Select(hero => cardFactory.Create(hero.HeroId))];

    void SelectHero(CustomizationHeroCardPresentationModel selected)
    {
        // The order matters below: the upgrade model is pointed at the hero before _selected tells
        // its subscribers, so a widget that now receives upgradeModel finds this hero in it.
        tutorial.SetHero(selected.Id);
        foreach (var card in _allHeroCards)
            card.SetSelected(card == selected);

        var hero = selected.HeroUnit;
        var gold = state.Observe(player => player.GetCurrencyAmountByType(CurrencyConstants.GOLD));
        var tokens = state.Observe(player => player.GetCurrencyAmountByType(CurrencyConstants.TOKENS));
        // Runs again when the hero's record, the gold or the tokens change, as the upgrade model
        // is refreshed on each of them.
        _upgradeUpdates.Disposable = ObserveRecord(hero)
            .CombineLatest(gold, tokens)
            .Subscribe(_ => upgradeModel.SelectOrUpdateHero(hero));

        // Notifies even if the selected hero hasn't changed, since the player may have unlocked them in the meantime.
        _selected.SetAndTell(hero);

        // Unlocking a hero rebuilds the list while the window that welcomes them is open. Until it closes, the renderer
        // has to keep showing the new hero.
        if (dialogs.CurrentItem.Value is not NewCharacterWindowDialogData)
            SetRendererHero(hero);
    }

    /// <summary>Shows a hero in the renderer. Heroes who aren't owned yet appear in their highest grade.</summary>
    void SetRendererHero(IReadOnlyHeroUnitModel hero)
    {
        var style = mediator.Dispatch(new HeroQuery.GetHeroCustomizationSettings(hero.HeroId));
        // The grade is one less than the level: a MaxLevel of 11 gives grade 10.
        if (!hero.IsUnlocked.Value)
            style.SkinGradeId = hero.StaticHeroModel.MaxLevel - 1;
        renderer.SetAndLoadCharacter(rendererParams.Create(hero.HeroId, style));
    }

    IObservable<Unit> ObserveRecord(IReadOnlyHeroUnitModel hero) =>
        state.Observe(player => player.GetHeroById(hero.HeroId)).AsSignal();

    /// <summary>
    /// The two parts are hidden separately: the bar at maximum level, the number once the hero has
    /// prestige. A hero at level 7 without prestige, and below the maximum, gets the bar and "7".
    /// </summary>
    CustomizationCardsProgressPresentationModel? ProgressOf(IReadOnlyHeroUnitModel hero)
    {
        if (!hero.IsUnlocked.Value)
            return null;
        var level =
            hero.Prestige > 0 ? null : new LabelModel($"{hero.Level}", isAlias: false, DefaultColor, args: null);
        return new(hero.IsMaxLevel ? null : upgradeModel.ProgressBarModel, level);
    }

    /// <summary>
    /// The active hero is read when the stream emits, so the result is as recent as the last
    /// selection or rebuild.
    /// </summary>
    IButtonModel ButtonOf(IReadOnlyHeroUnitModel hero)
    {
        if (!hero.IsUnlocked.Value)
            return LockedButton;
        return hero.HeroId == ActiveHeroId ? SelectedButton : SelectButton;
    }

    LabelModel? UnlockHintOf(IReadOnlyHeroUnitModel hero)
    {
        if (hero.IsUnlocked.Value)
            return null;
        var needed = mediator.Dispatch(new HeroQuery.GetHeroShardsToUnlock(hero.HeroId));
        var owned = mediator.Dispatch(new HeroQuery.GetHeroShards(hero.HeroId));
        // The hint counts what is still missing: with 30 shards needed and 12 owned it says 18.
        return LabelModel.Alias("customization_unlock_hero", $"{needed - owned}");
    }

    bool CanBeStyled(IReadOnlyHeroUnitModel hero)
    {
        if (!hero.IsUnlocked.Value)
            return false;
        // One option is enough. Shaders are looked up only if the hero has neither hair nor skin
        // colours.
        var colors = mediator.Dispatch(new HeroQuery.GetHeroCustomizationColors(hero.HeroId));
        return colors.HairColors.Count > 0
            || colors.SkinColors.Count > 0
            || CustomizeWindowDialogData.OffersShaders(hero, mediator);
    }

    void OnClickSelectButton()
    {
        var hero = _selected.Value;
        // The click handler is attached whichever button is shown, so the conditions under which
        // ButtonOf offers the select button are checked again.
        if (!hero.IsUnlocked.Value || hero.HeroId == ActiveHeroId)
            return;
        audio.PlayOneShotSound(Hash128.Of("ui/choose"));
        // The choice is dispatched before the module changes, so that it precedes the lobby's
        // opening.
        mediator.Dispatch(new HeroCommand.ChooseHeroCommand(hero.HeroId));
        navigator.ChangeModule(ModuleName.Lobby);
    }
}
