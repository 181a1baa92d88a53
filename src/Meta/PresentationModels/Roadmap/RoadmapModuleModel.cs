namespace Pexa.Meta.PresentationModels;

/// <summary>The roadmap screen: levels that the player reaches with style points, each with a reward.</summary>
public interface IRoadmapModuleModel
{
    IRecycleCollectionPresentationModel<IBaseRoadmapMilestonePresentationModel> RoadmapModel { get; }

    /// <summary>Null while there is nothing to claim.</summary>
    IObservable<IButtonModel?> ClaimAllRewardsButton { get; }
    IObservable<Unit> OnRewardClaimed { get; }
    IRoadmapRankLabelPresentationModel RankLabel { get; }
    RoadmapBackgroundModel BackgroundModel { get; }

    /// <summary>
    /// The progress bars under the milestones. They scroll together with the milestones while this is subscribed to.
    /// </summary>
    IObservable<IConnectedCollectionPresentationModel> ProgressBarsCollection(
        float space,
        float leftScrollOffset,
        float rightScrollOffset
    );
}

public sealed class RoadmapModuleModel(
    IMetaNavigator navigator,
    IItemSizeProvider sizes,
    IRewardCardModelFactory cards,
    IRoadmapRewardLabelsFactory labels,
    IMediator mediator,
    IReadOnlyStateContainer<Player> state,
    IMetaTutorialContext tutorial,
    IRoadmapRewardNotificatorUnit badge,
    IHeroUnitsCollection heroes
) : IRoadmapModuleModel, IDisposable
{
    readonly CompositeDisposable _clicks = [];
    readonly ReactiveEvent<Unit> _onRewardClaimed = new();

    public IRecycleCollectionPresentationModel<IBaseRoadmapMilestonePresentationModel> RoadmapModel =>
        field ??= new OrtellPathRoadmapPresentationModel(CreateMilestones(), keepPosition: false, sizes, mediator);

    public IObservable<Unit> OnRewardClaimed => _onRewardClaimed;
    public IRoadmapRankLabelPresentationModel RankLabel => mediator.RankLabelAt(StylePoints, showsPoints: true);

    public RoadmapBackgroundModel BackgroundModel =>
        new(
            mediator
                .Dispatch(new RoadmapQuery.GetRoadmapMilestones())
                .Where(rank => rank.Key < RoadmapModel.Items.Count)
                .ToDictionary(rank => rank.Key, rank => rank.Value.Background)
        );

    public IObservable<IButtonModel?> ClaimAllRewardsButton =>
        Observable.Create<IButtonModel?>(observer =>
        {
            var button = new ButtonModel(UiKeyCommand.OptionalButton2);
            return new CompositeDisposable(
                button.OnClick.Subscribe(_ => Claim(navigator.OpenAllRoadmapReward)),
                _onRewardClaimed.NowAndOnEach(() => HasUnclaimed ? button : null).Subscribe(observer)
            );
        });

    int StylePoints => state.State.PlayerProgress.StylePoints;
    bool HasUnclaimed => mediator.Dispatch(new RoadmapQuery.GetUnclaimedRewardIndexes()).Any();

    public IObservable<IConnectedCollectionPresentationModel> ProgressBarsCollection(
        float space,
        float leftScrollOffset,
        float rightScrollOffset
    ) =>
        Observable.Create<IConnectedCollectionPresentationModel>(observer =>
        {
            var cellSize = sizes.Get(PoolableComponentType.RoadmapMilestone);
            var layout = new RoadmapStrip(mediator, StylePoints, cellSize, space, leftScrollOffset, rightScrollOffset);
            var bars = new ConnectedCollectionPresentationModel(
                layout.CreateBars(RoadmapModel.Items),
                keepPosition: true,
                sizes
            );
            observer.OnNext(bars);
            return RoadmapModel.OnPositionChangeFromScrollRect.Subscribe(bars.ChangePositionFromModel);
        });

    public void Dispose()
    {
        badge.ConsumeAll();
        _clicks.Dispose();
    }

    List<IBaseRoadmapMilestonePresentationModel> CreateMilestones()
    {
        List<IBaseRoadmapMilestonePresentationModel> milestones =
        [
            new NewbieRoadmapMilestoneRankPresentationModel(mediator, state),
        ];
        var ranks = mediator.Dispatch(new RoadmapQuery.GetRoadmapMilestones());
        foreach (var level in Enumerable.Range(1, mediator.Dispatch(new RoadmapQuery.GetRoadmapMaxLevel())))
        {
            BaseRoadmapMilestonePresentationModel milestone = ranks.TryGetValue(level, out var visuals)
                ? new RoadmapMilestoneRankPresentationModel(mediator, level, visuals, heroes, state)
                : new RoadmapMilestonePresentationModel(level, cards, labels, mediator, state);
            var claims = milestone.OnClick.Where(milestoneState => milestoneState == RoadmapMilestoneState.Ready);
            _clicks.Add(claims.Subscribe(_ => Claim(() => navigator.OpenRoadmapReward(level))));
            milestones.Add(milestone);
        }
        return milestones;
    }

    void Claim(Action openReward)
    {
        openReward();
        // This must come before the button disappears, since the tutorial's arrow on that button listens for it.
        tutorial.TriggerRoadmapRewardClaimed();
        _onRewardClaimed.Raise();
    }
}
