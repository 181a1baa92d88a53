using Pexa.Meta.Models.Roadmap;
using Gradient = Pexa.Meta.Models.Profile.Gradient;

namespace Pexa.Meta.PresentationModels;

/// <summary>A level at which a new rank begins.</summary>
public interface IRoadmapMilestoneRankPresentationModel
    : IBaseRoadmapMilestonePresentationModel,
        IDynamicSizePoolablePresentationModel
{
    string MilestoneState { get; }
    OrtellPathMilestoneRankRewardPresentationModel? RewardPresentationModel { get; }
    IObservable<IRoadmapRankLabelPresentationModel> RankLabelModel { get; }
    IObservable<string> RankState { get; }
    IObservable<bool> ShowButton { get; }
}

/// <summary>The hero that the player gets for reaching a rank.</summary>
public sealed record OrtellPathMilestoneRankRewardPresentationModel(
    string RewardAlias,
    Gradient? LightningGradient,
    string? Image,
    int RarityId
)
{
    public ILabelModel RewardLabel => LabelModel.Alias(RewardAlias);
}

public sealed class RoadmapMilestoneRankPresentationModel(
    IMediator mediator,
    int level,
    RoadmapMilestoneModel visuals,
    IHeroUnitsCollection heroes,
    IReadOnlyStateContainer<Player> stateContainer
) : BaseRoadmapMilestonePresentationModel(level, mediator, stateContainer), IRoadmapMilestoneRankPresentationModel
{
    public const float SIZE = 686.4f;
    public const string CLAIMED_STATE = "Claimed";
    public const string DEFAULT_STATE = "Default";

    public override PoolableComponentType Type => PoolableComponentType.OrtellPathMilestoneRank;
    public string MilestoneState => DEFAULT_STATE;
    public IObservable<string> RankState => IsClaimed.Select(isClaimed => isClaimed ? CLAIMED_STATE : DEFAULT_STATE);
    public IObservable<bool> ShowButton => State.Select(state => state == RoadmapMilestoneState.Ready);

    public IObservable<IRoadmapRankLabelPresentationModel> RankLabelModel =>
        IsClaimed.Select(isClaimed => Mediator.RankLabelAt(TargetPoints, showsPoints: !isClaimed));

    public OrtellPathMilestoneRankRewardPresentationModel? RewardPresentationModel
    {
        get
        {
            if (RewardData.HeroShard is not { } shard)
                return null;
            var hero = heroes.CollectionMap[shard.HeroId].StaticHeroModel;
            return new(hero.NameAlias, visuals.LightningGradient, visuals.RewardImage, hero.Rarity);
        }
    }

    IObservable<bool> IsClaimed => StateContainer.Observe(player => player.IsRoadmapRewardClaimed(Level));

    public float GetSize() => SIZE;
}

/// <summary>The start of the roadmap: the first rank, which every player has and which gives no reward.</summary>
public sealed class NewbieRoadmapMilestoneRankPresentationModel(
    IMediator mediator,
    IReadOnlyStateContainer<Player> stateContainer
) : BaseRoadmapMilestonePresentationModel(0, mediator, stateContainer), IRoadmapMilestoneRankPresentationModel
{
    public const float SIZE = 80;
    public const string NEWBIE_STATE = "Newbie";

    public override PoolableComponentType Type => PoolableComponentType.OrtellPathMilestoneRank;
    public string MilestoneState => NEWBIE_STATE;
    public OrtellPathMilestoneRankRewardPresentationModel? RewardPresentationModel => null;
    public IObservable<string> RankState => Observable.Return(RoadmapMilestoneRankPresentationModel.DEFAULT_STATE);
    public IObservable<bool> ShowButton => Observable.Return(false);

    public IObservable<IRoadmapRankLabelPresentationModel> RankLabelModel =>
        Observable.Return(Mediator.RankLabelAt(0, showsPoints: false));

    public float GetSize() => SIZE;
}
