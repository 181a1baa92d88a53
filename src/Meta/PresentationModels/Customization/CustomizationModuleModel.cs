/*
 * Runs the locker by keeping one section model current and forwarding the list, button and card
 * navigation to it. Initialize has to run first, because the forwarding members read the current
 * section, which is empty until SelectTab has set it. After that the tab strip drives SelectTab by
 * index, and the preview stream follows the current section. Dispose deselects the last section
 * and ends the stream of sections.
 */
using Pexa.Utils.GridNavigator;

namespace Pexa.Meta.PresentationModels;

public interface ICustomizationModuleModel
{
    /// <summary>Like <see cref="CustomizeButton"/>, it belongs to the section that
    /// is current when the property is read.</summary>
    IObservable<IRecycleCollectionPresentationModel<IPoolablePresentationModel>> CollectionModel { get; }
    IObservable<IButtonModel?> CustomizeButton { get; }
    IReadOnlyReactiveProperty<ICustomizationSectionModel> CurrentSection { get; }
    IObservable<ITabCollectionModel> Tabs { get; }
    IObservable<RenderCustomization> RenderCustomizationObservable { get; }

    void NavigateThroughHeroCards(GridNavDirection direction);
    bool IsNextCardNavigationAvailable(GridNavDirection direction);
    CustomizationSection GetSectionType(ICustomizationSectionModel sectionModel);
}

/// <summary>The locker. It has a tab each for heroes, pickups, taunts and emoji, and says
/// what to preview for the selected one.</summary>
public sealed class CustomizationModuleModel(
    OrtellsCustomizationSectionModel heroes,
    PickupsCustomizationSectionModel pickups,
    TauntsCustomizationSectionModel taunts,
    IMetaTutorialContext tutorial,
    EmojiCustomizationSectionModel emoji,
    PickupMetaConfig pickupMetaConfig,
    ICustomizationOrtellsNotificatorAggregator heroBadges,
    ICustomizationTauntsNotificatorAggregator tauntBadges,
    ICustomizationPickupsNotificatorAggregator pickupBadges,
    ICustomizationEmojisNotificatorAggregator emojiBadges
) : ICustomizationModuleModel, IInitializable, IDisposable
{
    /// <summary>
    /// These names only label the tabs; which section opens is decided by a tab's position in the
    /// list built in Tabs.
    /// </summary>
    const string ORTELLS_TAB = "customization_ortells_tab";
    const string PICKUP_TAB = "customization_weapons_tab";
    const string MOVES_TAB = "customization_moves_tab";
    const string EMOTIONS_TAB = "customization_emotions_tab";

    /// <summary>
    /// Serves both directions: SelectTab looks up a model by section, and GetSectionType looks up a
    /// section by model.
    /// </summary>
    readonly Dictionary<CustomizationSection, ICustomizationSectionModel> _sectionModels = new()
    {
        [CustomizationSection.Ortells] = heroes,
        [CustomizationSection.Pickups] = pickups,
        [CustomizationSection.Taunts] = taunts,
        [CustomizationSection.Emotions] = emoji,
    };
    readonly ReactiveProperty<ICustomizationSectionModel> _currentSection = new();

    public IReadOnlyReactiveProperty<ICustomizationSectionModel> CurrentSection => _currentSection;
    public IObservable<IRecycleCollectionPresentationModel<IPoolablePresentationModel>> CollectionModel =>
        _currentSection.Value.CollectionModel;
    public IObservable<IButtonModel?> CustomizeButton => _currentSection.Value.CustomizeButton;

    /// <summary>
    /// Each subscription builds its own tab strip, and disposing the subscription disposes that
    /// strip too.
    /// </summary>
    public IObservable<ITabCollectionModel> Tabs =>
        Observable.Create<ITabCollectionModel>(observer =>
        {
            // The index of a tab is cast to CustomizationSection, so this order has to follow the
            // numeric values of the enum. Moving a tab without the enum would open the wrong
            // section.
            var tabs = new TabCollectionModel([
                new(ORTELLS_TAB, notificatorUnit: heroBadges),
                new(PICKUP_TAB, notificatorUnit: pickupBadges),
                new(MOVES_TAB, notificatorUnit: tauntBadges),
                new(EMOTIONS_TAB, notificatorUnit: emojiBadges),
            ]);
            observer.OnNext(tabs);
            // The first index to arrive is dropped, so SelectTab runs from the second one on.
            var tabChanges = tabs.ObserveSelectedTab.Skip(1).Subscribe(index => SelectTab((CustomizationSection)index));
            // Comes after the subscription above, so an index raised by this call passes through
            // the same Skip and SelectTab.
            tabs.SelectVirtual(0);
            return new CompositeDisposable(tabChanges, tabs);
        });

    /// <summary>
    /// Starts a new preview stream when the section changes or the pickup config updates, and
    /// Switch drops the previous one, so a section that was left can't change the preview.
    /// CombineLatest stays silent until both sources have emitted once.
    /// </summary>
    public IObservable<RenderCustomization> RenderCustomizationObservable =>
        _currentSection.CombineLatest(pickupMetaConfig.OnUpdate, (section, _) => PreviewsOf(section)).Switch();

    public void Initialize() => SelectTab(CustomizationSection.Ortells);

    public void SelectTab(CustomizationSection section)
    {
        // An unknown section is logged and replaced by the heroes, so there is a current section
        // in any case.
        if (!_sectionModels.TryGetValue(section, out var model))
        {
            Log.Error($"There is no section {section}");
            model = heroes;
        }
        // The old section is deselected before the new one is selected. On the first call there is
        // none yet. Choosing the current tab again still runs both calls on the same model.
        _currentSection.Value?.OnDeselectSection();
        // Runs on entering any section but the heroes, so a move from pickups to taunts calls it
        // as well.
        if (model != heroes)
            heroes.ShowOwnedHero();
        // Set before OnSelectSection, so the forwarding members already lead to the new section
        // while it handles its selection.
        _currentSection.Value = model;
        model.OnSelectSection();
        tutorial.SetSelectedLockerTab(section);
    }

    public void NavigateThroughHeroCards(GridNavDirection direction) => _currentSection.Value.Navigate(direction);

    public bool IsNextCardNavigationAvailable(GridNavDirection direction) =>
        _currentSection.Value.IsNextCardNavigationAvailable(direction);

    /// <summary>
    /// Compares by reference and throws InvalidOperationException for a model that isn't one of the
    /// registered sections.
    /// </summary>
    public CustomizationSection GetSectionType(ICustomizationSectionModel sectionModel) =>
        _sectionModels.First(entry => entry.Value == sectionModel).Key;

    /// <summary>
    /// The section models come from outside and are only deselected here, not disposed. If
    /// Initialize never ran, there is nothing to deselect.
    /// </summary>
    public void Dispose()
    {
        _currentSection.Value?.OnDeselectSection();
        _currentSection.Dispose();
    }

    /// <summary>
    /// Pickups and taunts give a new preview for each selection. Other sections, heroes and emoji,
    /// give a single preview of the character.
    /// </summary>
    IObservable<RenderCustomization> PreviewsOf(ICustomizationSectionModel section)
    {
        if (section == pickups)
            return pickups.SelectedSkin.Select(skin => PreviewOfPickup(skin.PickupType, skin.SkinId));
        if (section == taunts)
            return taunts.SelectedTaunt.Select(taunt => RenderCustomization.DisplayAnimation(0, taunt));
        return Observable.Return(RenderCustomization.DisplayCharacter());
    }

    /// <summary>
    /// Reads the placement at each call, so a preview made after a config update uses the new
    /// scale, position and rotation.
    /// </summary>
    RenderCustomization PreviewOfPickup(int pickupType, int skinId)
    {
        var placement = pickupMetaConfig.GetPickupData(pickupType, skinId);
        return RenderCustomization.DisplayPickup(
            pickupType,
            skinId,
            placement.Scale,
            placement.Position,
            placement.Rotation
        );
    }
}
