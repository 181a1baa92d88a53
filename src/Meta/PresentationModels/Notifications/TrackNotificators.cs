using static Pexa.Meta.Operations.FandraPassQuery.GetAllUnclaimedRewardIds;

namespace Pexa.Meta.PresentationModels;

public sealed class UnclaimedRoadmapRewardNotificator(
    INotificationsKeyValueStorage storage,
    BadgeNotificationIconType iconType,
    IReadOnlyStateContainer<Player> state,
    IMediator mediator
) : PersistentCollectionNotificator(storage, iconType), IUnclaimedRoadmapRewardNotificator
{
    protected override NotificatorKey GetValueKey => NotificatorKey.UnclaimedRoadmapReward;

    protected override void OnInitialize(CompositeDisposable subscriptions) =>
        subscriptions.Add(
            state
                .Observe(player => player.PlayerProgress.StylePoints)
                .CombineLatest(state.Observe(player => player.OrtellPathRewardHistory))
                .Subscribe(_ =>
                    SetPossibleNotificationTargets(
                        mediator.Dispatch(new RoadmapQuery.GetUnclaimedRewardIndexes()),
                        setAsConsumed: true
                    )
                )
        );
}

public sealed class NewFandraPassSeasonNotificator(
    INotificationsKeyValueStorage storage,
    BadgeNotificationIconType iconType,
    IReadOnlyStateContainer<Player> state
) : PersistentNotificator(storage, iconType), INewFandraPassSeasonNotificator
{
    protected override NotificatorKey GetValueKey => NotificatorKey.NewFandraPassSeason;

    protected override void OnInitialize(CompositeDisposable subscriptions) =>
        subscriptions.Add(state.Observe(player => player.FandraPassSeason.Id).Subscribe(InitOrUpdate));
}

/// <summary>
/// Unclaimed rewards of the season pass. A free reward's id is its level, a paid reward's id is the negative of its
/// level. When a new season starts, none of its rewards counts as seen.
/// </summary>
public sealed class UnclaimedFandraPassRewardNotificator(
    INotificationsKeyValueStorage storage,
    BadgeNotificationIconType iconType,
    IReadOnlyStateContainer<Player> state,
    IMediator mediator
) : PersistentCollectionNotificator(storage, iconType), IUnclaimedFandraPassRewardNotificator
{
    public const string LastFandraPassSeasonIDKey = "last_fandra_pass_season_id";

    protected override NotificatorKey GetValueKey => NotificatorKey.UnclaimedFandraPassRewards;

    protected override void OnInitialize(CompositeDisposable subscriptions) =>
        subscriptions.Add(state.Observe(player => player.FandraPassSeason).Subscribe(Update));

    void Update(FandraPassPlayerSeason season)
    {
        ForgetSeenIfSeasonChanged(season.Id);
        if (!season.IsAvailable())
            return;
        var free = mediator.Dispatch(new FandraPassQuery.GetAllUnclaimedRewardIds(UnclaimedRewardType.Free));
        var paid = mediator.Dispatch(new FandraPassQuery.GetAllUnclaimedRewardIds(UnclaimedRewardType.Paid));
        SetPossibleNotificationTargets(free.Concat(paid.Select(level => -level)), setAsConsumed: false);
    }

    void ForgetSeenIfSeasonChanged(int id)
    {
        var isKnown = KeyValueStorage.TryGetValue(LastFandraPassSeasonIDKey, out int last);
        if (isKnown && last == id)
            return;
        if (isKnown && Consumed is { } seen)
            RemoveConsumedNotificators(seen);
        KeyValueStorage.Add(LastFandraPassSeasonIDKey, id);
        Save();
    }
}
