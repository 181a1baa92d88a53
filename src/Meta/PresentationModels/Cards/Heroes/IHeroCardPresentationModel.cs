namespace Pexa.Meta.PresentationModels;

public enum HeroCardState
{
    Unlocked,
    Locked,
    RoadmapReward,
}

/// <summary>The progress hint on a hero's card. Views have a visual state for each of these names.</summary>
public enum HeroCardProgressState
{
    Common,
    CommonLocked,
    CommonReadyToUpgrade,
    CommonMaxLevel,
    UpgradeCommonToPrestige,
    Prestige,
    PrestigeReadyToUpgrade,
    PrestigeMaxLvl,
}

public interface IBaseHeroCardPresentationModel : ICardPresentationModel, IHighlightablePresentationModel
{
    int Id { get; }

    string HeroIcon { get; }
    RaritySettings RaritySettings { get; }
    IReadOnlyHeroUnitModel HeroUnit { get; }

    /// <summary>Background by rarity and prestige. It is created at the first
    /// reading and doesn't change after that.</summary>
    IHeroCardBackgroundPresentationModel BackgroundModel { get; }
    void Click();
}

public interface IHeroCardPresentationModel : IBaseHeroCardPresentationModel
{
    IObservable<bool> EnableSoundButton { get; }
    IReadOnlyReactiveProperty<bool> IsUnlocked { get; }
    IObservable<HeroCardState> State { get; }

    /// <summary>The level, or the prestige level of a hero who has one.</summary>
    IObservable<(LabelModel Label, bool IsCommon)> LevelLabel { get; }

    /// <summary>Bar of the cards towards the next level. Null hides the bar.</summary>
    IObservable<IProgressBarWithLabelPresentationModel?> ProgressBar { get; }

    /// <summary>The progress hint. Subscribe to it before
    /// <see cref="ProgressBar"/>, whose subscription updates it.</summary>
    IObservable<HeroCardProgressState> ProgressState { get; }
    IObservable<BadgeNotificationModel> Notification { get; }

    /// <summary>Shows the hero as owned, even if the player doesn't own them.</summary>
    void SetUnlocked();
}

/// <summary>Base of all cards with a hero's picture.</summary>
public abstract class HeroPictureCardModel(IReadOnlyHeroUnitModel unit, RaritySettings raritySettings)
    : HighlightableCardModel,
        IBaseHeroCardPresentationModel
{
    public override PoolableComponentType Type => PoolableComponentType.HeroCard;
    public virtual CardSizeType SizeType { get; set; }
    public IReadOnlyHeroUnitModel HeroUnit { get; set; } = unit;
    public int Id => HeroUnit.StaticHeroModel.Id;
    public string HeroIcon => HeroUnit.IconPath;
    public RaritySettings RaritySettings => raritySettings;

    public IHeroCardBackgroundPresentationModel BackgroundModel =>
        field ??= new HeroCardBackgroundPresentationModel(HeroUnit.StaticHeroModel.Rarity, HeroUnit.Prestige);

    public virtual void Click() { }

    /// <summary>Text that says how many shards the player has, and how many unlock the hero.</summary>
    protected LabelModel CountShards(IMediator mediator)
    {
        var owned = mediator.Dispatch(new HeroQuery.GetHeroShards(Id));
        var needed = mediator.Dispatch(new HeroQuery.GetHeroShardsToUnlock(Id));
        return LabelModel.Literal(ProgressText.Of(owned, needed));
    }

    /// <summary>The player's shards as a share of those that unlock the hero, 0 to 1.</summary>
    protected float ShareOfShards(IMediator mediator) =>
        (float)mediator.Dispatch(new HeroQuery.GetHeroShards(Id))
        / Math.Max(1, mediator.Dispatch(new HeroQuery.GetHeroShardsToUnlock(Id)));
}
