/*
 * Supplies the content of the popup that asks before an upgrade: a card of the hero as they are, a
 * card of the hero as they would be, and the matching texts. The constructor decides between level
 * and prestige once, and header, question and State all follow that choice. It has to run before
 * the upgrade, since the target is counted from the hero's current values. Price and confirmation
 * are handed to the base class.
 */
namespace Pexa.Meta.PresentationModels;

/// <summary>Asks whether to raise a hero by one level, or by one prestige level if
/// they have reached the highest level.</summary>
public sealed class UpgradeDialogData : CurrencyDialogData
{
    public const string PRESTIGE_STATE = "Prestige";
    public const string COMMON_STATE = "Common";
    const string DEFAULT_UPGRADE_TITLE = "popup_upgrade_question";
    const string PRESTIGE_UPGRADE_TITLE = "popup_prestige_upgrade_question";
    const string DEFAULT_UPGRADE_HEADER = "upgrade";
    const string PRESTIGE_UPGRADE_HEADER = "popup_upgrade_prestige_header";

    readonly FakeHeroUnitModel _after;
    readonly bool _isPrestige;

    public UpgradeDialogData(
        IReadOnlyHeroUnitModel hero,
        pexaDTO.Loot loot,
        IEnumerable<pexaDTO.Currency> price,
        IMediator mediator,
        Action onUpgrade,
        IMetaNavigator metaNavigator,
        IReadOnlyStateContainer<Player> state,
        RaritySettings raritySettings
    )
        : base(price, onUpgrade, mediator, metaNavigator, state, DialogsQueuePriority.Default)
    {
        Loot = loot;
        DisableCurrencyPanel = true;
        _isPrestige = hero.IsMaxLevel;
        // Only one of the two values rises. Level 4 with prestige 0 becomes level 5 with prestige
        // 0, while a hero at the highest level with prestige 2 keeps the level and gets prestige
        // 3.
        _after = _isPrestige ? Copy(hero, hero.Level, hero.Prestige + 1) : Copy(hero, hero.Level + 1, hero.Prestige);
        CurrentCard = new(Copy(hero, hero.Level, hero.Prestige), state, mediator, raritySettings, CardSizeType.Default);
        NextCard = new(_after, state, mediator, raritySettings, CardSizeType.Default);
    }

    public override DialogType DialogType => DialogType.UpgradePopup;
    public pexaDTO.Loot Loot { get; }
    public UpgradeWindowHeroCardPresentationModel CurrentCard { get; }
    public UpgradeWindowHeroCardPresentationModel NextCard { get; }
    public string State => _isPrestige ? PRESTIGE_STATE : COMMON_STATE;

    public LabelModel HeaderModel =>
        _isPrestige
            ? LabelModel.Alias(PRESTIGE_UPGRADE_HEADER, $"{_after.Prestige}")
            : LabelModel.Alias(DEFAULT_UPGRADE_HEADER);

    public LabelModel LabelModel =>
        _isPrestige
            ? LabelModel.Alias(PRESTIGE_UPGRADE_TITLE, $"{_after.Prestige}", $"{StylePoints}")
            : LabelModel.Alias(DEFAULT_UPGRADE_TITLE, $"{_after.Level}", $"{StylePoints}");

    int StylePoints => Loot.GetPoints(RoadmapType.RM_STYLE);

    /// <summary>
    /// Both values are overridden, even one that stays the same, so the card keeps the numbers from
    /// the dialog's creation. The overrides are set on the copy, not on the hero passed in.
    /// </summary>
    static FakeHeroUnitModel Copy(IReadOnlyHeroUnitModel hero, int level, int prestige)
    {
        var copy = new FakeHeroUnitModel(hero);
        copy.OverrideLevel(level);
        copy.OverridePrestige(prestige);
        copy.HideCards();
        return copy;
    }
}
