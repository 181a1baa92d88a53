namespace Pexa.Meta.PresentationModels;

/// <summary>The long road that style points climb.</summary>
public interface IRoadmapModuleModel
{
    IRecycleCollectionPresentationModel<IBaseRoadmapMilestonePresentationModel> RoadmapModel { get; }

    /// <summary>Null while nothing waits.</summary>
    IObservable<IButtonModel?> ClaimAllRewardsButton { get; }
    IObservable<Unit> OnRewardClaimed { get; }
    IRoadmapRankLabelPresentationModel RankLabel { get; }
    RoadmapBackgroundModel BackgroundModel { get; }

    /// <summary>The bars under the track. They scroll with it for as long as this is subscribed to.</summary>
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
            var strip = new ConnectedCollectionPresentationModel(
                layout.Under(RoadmapModel.Items),
                keepPosition: true,
                sizes
            );
            observer.OnNext(strip);
            return RoadmapModel.OnPositionChangeFromScrollRect.Subscribe(strip.ChangePositionFromModel);
        });

    public void Dispose()
    {
        badge.ConsumeAll();
        _clicks.Dispose();
    }

    List<IBaseRoadmapMilestonePresentationModel> CreateMilestones()
    {
        List<IBaseRoadmapMilestonePresentationModel> track =
        [
            new NewbieRoadmapMilestoneRankPresentationModel(mediator, state),
        ];
        var ranks = mediator.Dispatch(new RoadmapQuery.GetRoadmapMilestones());
        foreach (var level in Enumerable.Range(1, mediator.Dispatch(new RoadmapQuery.GetRoadmapMaxLevel())))
        {
            BaseRoadmapMilestonePresentationModel milestone = ranks.TryGetValue(level, out var look)
                ? new RoadmapMilestoneRankPresentationModel(mediator, level, look, heroes, state)
                : new RoadmapMilestonePresentationModel(level, cards, labels, mediator, state);
            var claims = milestone.OnClick.Where(clicked => clicked == RoadmapMilestoneState.Ready);
            _clicks.Add(claims.Subscribe(_ => Claim(() => navigator.OpenRoadmapReward(level))));
            track.Add(milestone);
        }
        return track;
    }

    void Claim(Action openReward)
    {
        openReward();
        // Before the button goes, and with it the tutorial's arrow that listens.
        tutorial.TriggerRoadmapRewardClaimed();
        _onRewardClaimed.Raise();
    }
}
