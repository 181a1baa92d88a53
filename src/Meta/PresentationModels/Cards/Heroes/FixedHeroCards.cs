namespace Pexa.Meta.PresentationModels;

/// <summary>A card that shows a hero as a picture only: no level, progress, badge or click.</summary>
public class BaseHeroCardRewardPresentationModel(IReadOnlyHeroUnitModel unit, RaritySettings raritySettings)
    : HeroPictureCardModel(unit, raritySettings),
        IHeroCardPresentationModel
{
    public override CardSizeType SizeType => CardSizeType.Default;
    public IObservable<bool> EnableSoundButton => Observable.Return(false);
    public IReadOnlyReactiveProperty<bool> IsUnlocked => HeroUnit.IsUnlocked;
    public virtual IObservable<HeroCardState> State => Observable.Return(HeroCardState.Locked);
    public IObservable<(LabelModel Label, bool IsCommon)> LevelLabel => Observable.Empty<(LabelModel, bool)>();
    public IObservable<IProgressBarWithLabelPresentationModel?> ProgressBar =>
        Observable.Return<IProgressBarWithLabelPresentationModel?>(null);
    public virtual IObservable<HeroCardProgressState> ProgressState => Observable.Return(HeroCardProgressState.Common);
    public IObservable<BadgeNotificationModel> Notification => Observable.Return(BadgeNotificationModel.Inactive);

    public void SetUnlocked() { }
}

/// <summary>A card that shows a hero as a reward on the roadmap. It always has the default size.</summary>
public sealed class RoadmapHeroCardRewardPresentationModel(IReadOnlyHeroUnitModel unit, RaritySettings raritySettings)
    : BaseHeroCardRewardPresentationModel(unit, raritySettings)
{
    public override IObservable<HeroCardState> State => Observable.Return(HeroCardState.RoadmapReward);
    public override IObservable<HeroCardProgressState> ProgressState =>
        Observable.Return(HeroCardProgressState.CommonLocked);
}

/// <summary>Shows the hero as owned, even if the player doesn't own them.</summary>
public sealed class UpgradeWindowHeroCardPresentationModel(
    IReadOnlyHeroUnitModel unit,
    IReadOnlyStateContainer<Player> stateContainer,
    IMediator mediator,
    RaritySettings raritySettings,
    CardSizeType size
) : BaseHeroCardPresentationModel(unit, stateContainer, mediator, raritySettings)
{
    public override CardSizeType SizeType => size;
    public override IObservable<HeroCardState> State => Observable.Return(HeroCardState.Unlocked);
}
