/*
 * Binds three collections and a death card once, at start, to models made up on the spot. The
 * nested classes stand in for the game's card models: their streams give a constant or never fire,
 * and a click on a hero or an item only flips its selection. UnitOf and Hero build the hero data
 * that these cards share. SetDependency must run before the start, because rarity settings are
 * looked up while the models are built.
 */
using Pexa.Meta.Models.Customization;
using Pexa.Meta.Models.Hero;
using Pexa.Meta.Models.Profile;
using Pexa.Meta.Presenters;
using Pexa.Meta.Presenters.Profile;
using Pexa.Meta.State;
using CustomizationType = pexaDTO.CustomizationType;
using Gradient = Pexa.Meta.Models.Profile.Gradient;

namespace Pexa.Meta.Gallery;

/// <summary>
/// Shows cards in all their states. The gallery has no player, so the content of the cards is made up.
/// </summary>
sealed class CardsSample : UIElementBase
{
    RarityConfig _rarities = null!;

    public CommonCollectionControl Heroes { get; set; } = null!;
    public CommonCollectionControl Large { get; set; } = null!;
    public CommonCollectionControl Small { get; set; } = null!;
    public EnvironmentDeathCardControl DeathCard { get; set; } = null!;

    public void SetDependency(RarityConfig rarities) => _rarities = rarities;

    protected override void OnStart()
    {
        const CardSizeType large = CardSizeType.Default,
            small = CardSizeType.Customization;
        // A preview with nothing but an avatar, wrapped as the reward tile that the customization
        // card in the Large row shows.
        var face = new ProfileCustomizationPreview("avatar/11", null, null, null);
        var tile = new RewardProfileCustomizationElementModel(face, CustomizationType.Avatar, true, null);
        // One row for the progress states, with locked heroes of two rarities. The level is given
        // apart from the state and must fit it by hand: the entry for CommonMaxLevel passes 3,
        // which is the MaxLevel that UnitOf sets.
        Heroes.SetBinding(
            new CommonCollectionModel([
                Hero(1, 1, level: 1, HeroCardProgressState.Common),
                Hero(2, 1, level: 2, HeroCardProgressState.CommonReadyToUpgrade),
                Hero(3, 1, level: 3, HeroCardProgressState.CommonMaxLevel),
                Hero(4, 2, level: 3, HeroCardProgressState.UpgradeCommonToPrestige),
                Hero(5, 2, level: 1, HeroCardProgressState.CommonLocked),
                Hero(7, 3, level: 3, HeroCardProgressState.PrestigeReadyToUpgrade),
                Hero(9, 3, level: 1, HeroCardProgressState.CommonLocked),
                Hero(8, 4, level: 3, HeroCardProgressState.PrestigeMaxLvl),
            ])
        );
        // One card of each kind at the large size. The hero is built directly instead of through
        // Hero, because that helper fixes the small customization size.
        Large.SetBinding(
            new CommonCollectionModel([
                new SampleHero(UnitOf(10, 4, 2), _rarities, HeroCardProgressState.Common) { SizeType = large },
                new SampleShards(UnitOf(6, 2, 1), _rarities),
                new SampleItem(
                    PoolableComponentType.TauntCard,
                    "taunt/1",
                    "taunt_1",
                    _rarities.GetRaritySettings(3),
                    large
                ),
                new SampleGold(),
                new CustomizationRewardModel(tile, LabelModel.Alias("avatar_11"), large),
                new AdsCardModel(AdsCardState.Default),
            ])
        );
        // Pickups, emojis and hidden cards, two of each. The last emoji and the last hidden card
        // are square, to show that shape beside the small one.
        Small.SetBinding(
            new CommonCollectionModel([
                new SampleItem(
                    PoolableComponentType.PickupCard,
                    "pickup/11",
                    "skin_11",
                    _rarities.GetRaritySettings(1),
                    small
                ),
                new SampleItem(
                    PoolableComponentType.PickupCard,
                    "pickup/24",
                    "skin_24",
                    _rarities.GetRaritySettings(4),
                    small
                ),
                new SampleItem(
                    PoolableComponentType.EmojiCard,
                    "emoji/9",
                    "emoji_9",
                    _rarities.GetRaritySettings(2),
                    small
                ),
                new SampleItem(
                    PoolableComponentType.EmojiCard,
                    "emoji/14",
                    "emoji_14",
                    _rarities.GetRaritySettings(3),
                    CardSizeType.Square
                ),
                new HiddenCardPresentationModel(HiddenCardType.HiddenHero, small, new LabelModel(5)),
                new HiddenCardPresentationModel(HiddenCardType.HiddenShard, CardSizeType.Square),
            ])
        );
        DeathCard.SetBinding(new EnvironmentDeathCardModel());
    }

    /// <summary>
    /// Texts and pictures follow from the id: UnitOf(10, 4, 2) gives "hero_10" and "hero/10" with
    /// rarity 4, at level 2 of 3. An id therefore needs both an alias and an image of that number.
    /// </summary>
    static HeroUnitModel UnitOf(int id, int rarity, int level) =>
        new(new HeroModel(id, $"hero_{id}", rarity, level, MaxLevel: 3, $"hero/{id}"), null);

    SampleHero Hero(int id, int rarity, int level, HeroCardProgressState state) =>
        new(UnitOf(id, rarity, level), _rarities, state) { SizeType = CardSizeType.Customization };

    /// <summary>
    /// A hero card whose look is driven by the state given to the constructor: lock, level label
    /// and progress bar are derived from it. IsUnlocked is the exception, as it is answered by the
    /// hero unit.
    /// </summary>
    sealed class SampleHero(HeroUnitModel unit, RarityConfig rarities, HeroCardProgressState state)
        : HeroPictureCardModel(unit, rarities.GetRaritySettings(unit.StaticHeroModel.Rarity)),
            ICustomizationHeroCardPresentationModel
    {
        /// <summary>
        /// The one thing that changes in this model; the other streams give a single value per
        /// subscription.
        /// </summary>
        readonly ReactiveProperty<bool> _selected = new();

        public IObservable<bool> EnableSoundButton => Observable.Return(true);
        public IReadOnlyReactiveProperty<bool> IsUnlocked => HeroUnit.IsUnlocked;
        public IObservable<HeroCardState> State =>
            Observable.Return(IsLocked ? HeroCardState.Locked : HeroCardState.Unlocked);
        /// <summary>
        /// With prestige the label shows 1 whatever the level, and IsCommon is false. A common hero
        /// of level 3 gives (3, true).
        /// </summary>
        public IObservable<(LabelModel Label, bool IsCommon)> LevelLabel =>
            Observable.Return((new LabelModel(HasPrestige ? 1 : HeroUnit.Level), !HasPrestige));
        public IObservable<HeroCardProgressState> ProgressState => Observable.Return(state);
        public IObservable<BadgeNotificationModel> Notification => Observable.Return(BadgeNotificationModel.Inactive);
        /// <summary>
        /// The text agrees with ShardsShare, 12 / 20 = 0.6, so the two must be changed together.
        /// The label is null unless the hero is locked, while the share is the same for every hero.
        /// </summary>
        public LabelModel? ShardsLabelModel => IsLocked ? LabelModel.Literal("12 / 20") : null;
        public float ShardsShare => 0.6f;
        /// <summary>
        /// Never fires, so a subscriber gets nothing; clicks arrive through Click instead.
        /// </summary>
        public IObservable<Unit> OnClick => Observable.Never<Unit>();
        public IReadOnlyReactiveProperty<bool> Selected => _selected;
        /// <summary>
        /// Marks the hero with id 1 as the chosen one, independently of the selection.
        /// </summary>
        public IObservable<bool> Chosen => Observable.Return(Id == 1);
        bool IsLocked => state == HeroCardProgressState.CommonLocked;
        /// <summary>
        /// Depends on the order of the enum: every value from Prestige upwards counts as prestige,
        /// so a new state has to be declared on the proper side of it.
        /// </summary>
        bool HasPrestige => state >= HeroCardProgressState.Prestige;

        /// <summary>
        /// Common shows 4 of 10 cards and CommonReadyToUpgrade a full 10 of 10. Any other state
        /// gives null, that is, no bar.
        /// </summary>
        public IObservable<IProgressBarWithLabelPresentationModel?> ProgressBar =>
            Observable.Return(
                state switch
                {
                    HeroCardProgressState.Common => BarOf(4),
                    HeroCardProgressState.CommonReadyToUpgrade => BarOf(10),
                    _ => null,
                }
            );

        public override void Click() => SetSelected(!_selected.Value);

        /// <summary>
        /// Selection and highlight are kept apart, the first in the property and the second in the
        /// base class, so they are set together here to stay equal.
        /// </summary>
        public void SetSelected(bool selected)
        {
            _selected.Value = selected;
            SetHighlighted(selected);
        }

        /// <summary>
        /// Does nothing, as the lock state of a sample is fixed when it is built.
        /// </summary>
        public void SetUnlocked() { }

        public void Dispose() => _selected.Dispose();

        static ProgressBarWithLabelPresentationModel BarOf(int cards) =>
            new(new ProgressBarPresentationModel(cards, 10));
    }

    /// <summary>
    /// Reuses the hero picture model but overrides Type, so that the card is shown as a shard. Its
    /// numbers belong together as well: 7 / 20 = 0.35.
    /// </summary>
    sealed class SampleShards(HeroUnitModel unit, RarityConfig rarities)
        : HeroPictureCardModel(unit, rarities.GetRaritySettings(unit.StaticHeroModel.Rarity)),
            IHeroShardPresentationModel
    {
        public override PoolableComponentType Type => PoolableComponentType.HeroShard;
        public IObservable<LabelModel?> ShardLabel => Observable.Return(LabelModel.Literal("7 / 20"));
        public bool DisableDecor => false;
        public float ShardsShare => 0.35f;
    }

    /// <summary>
    /// One class serves pickups, taunts and emojis by implementing the three interfaces. The type
    /// passed in says which card is wanted, and members meant for the other kinds simply go unused.
    /// </summary>
    sealed class SampleItem(
        PoolableComponentType type,
        string image,
        string alias,
        RaritySettings rarity,
        CardSizeType size
    ) : IPickupCardPresentationModel, ITauntCardPresentationModel, IEmojiCardPresentationModel
    {
        readonly ReactiveProperty<bool> _selected = new();

        public PoolableComponentType Type => type;
        public CardSizeType SizeType => size;
        /// <summary>
        /// Shared by all sample items, and passed on to the pickup and emoji models, so items
        /// cannot be told apart by id.
        /// </summary>
        public int Id => 0;
        public string Image => image;
        public string Alias => alias;
        public LabelModel Label => LabelModel.Alias(alias);
        public RaritySettings RaritySettings => rarity;
        public ICardBackgroundPresentationModel CardBackground => new CardBackgroundPresentationModel(rarity.RarityId);
        /// <summary>
        /// A state name as text, taken from the enum member so that a rename carries over.
        /// </summary>
        public IObservable<string> State => Observable.Return(nameof(CustomizationCardState.Unlocked));
        public IObservable<BadgeNotificationModel> Notification => Observable.Return(BadgeNotificationModel.Inactive);
        /// <summary>
        /// Built anew at each read, as is EmojiImage, so two reads do not give the same object.
        /// </summary>
        public PickupModel PickupModel => new(Id, image, alias, rarity.RarityId, false, "", 0);
        public EmojiImagePresentationModel EmojiImage =>
            new(new EmojiModel(Id, image, alias, rarity.RarityId, false, image), EmojiCardAnimationType.Loop);
        public IObservable<Unit> OnClick => Observable.Never<Unit>();
        public IObservable<Unit> OnNavigate => Observable.Never<Unit>();
        public IReadOnlyReactiveProperty<bool> Selected => _selected;
        /// <summary>
        /// The same property as Selected: a click marks the item as selected and chosen at once,
        /// unlike the hero cards, where the two are separate.
        /// </summary>
        public IObservable<bool> Chosen => _selected;

        public void Click() => SetSelected(!_selected.Value);

        public void SetSelected(bool selected) => _selected.Value = selected;

        public void NavigateTo() { }
    }

    /// <summary>
    /// A reward card for 250 gold with an empty name and no gradient.
    /// </summary>
    sealed class SampleGold : HighlightableCardModel, IResourceCardModel
    {
        public override PoolableComponentType Type => PoolableComponentType.ResourceReward;
        public string ImagePath => "currencies/gold";
        public string Name => "";
        public ILabelModel Amount => new LabelModel(250);
        public CardSizeType Size => CardSizeType.Default;
        /// <summary>
        /// Made once per card by the initializer, so that repeated reads get the same handle;
        /// written with an arrow, it would be a new one each time.
        /// </summary>
        public PendingCurrencyAnimationHandle CurrencyAnimationHandle { get; } =
            new(new PendingCurrencyAnimation(new CurrencyAnimationClaimModel()), default);
        public ResourceCardBackgroundState BackgroundState => ResourceCardBackgroundState.Default;
        public Gradient? BackgroundGradient => null;

        /// <summary>
        /// Left empty, so asking this card for its currency animation has no effect.
        /// </summary>
        public void ScheduleAnimation() { }
    }
}
