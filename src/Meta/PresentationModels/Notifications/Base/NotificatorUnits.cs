using Pexa.Platform;

namespace Pexa.Meta.PresentationModels;

/// <summary>All who listen to its badge share one subscription to its sources.</summary>
public class NotificatorUnit(params IReadOnlyList<INotificator> notificators) : INotificatorUnit
{
    public IReadOnlyList<INotificator> Notificators => notificators;
    public IObservable<BadgeNotificationModel> Model =>
        field ??= NotificationHelper.CombineNotifications(notificators).Reuse(withBehavior: true);
}

/// <summary>Also has a badge for each id, over all its sources.</summary>
public class CollectionNotificatorUnit(params IReadOnlyList<ICollectionNotificator> notificators)
    : NotificatorUnit(notificators),
        ICollectionNotificatorUnit
{
    IEnumerable<ICollectionNotificator> Collections => Notificators.Cast<ICollectionNotificator>();

    public IObservable<BadgeNotificationModel> GetItemModel(int id) =>
        NotificationHelper.CombineNotifications(Collections.Select(one => one.GetItemModel(id))).DistinctUntilChanged();

    public IObservable<BadgeNotificationModel> GetFilteredModel(IEnumerable<int> filter, bool showCount) =>
        NotificationHelper.CombineNotifications(Collections.Select(one => one.GetFilteredModel(filter, showCount)));

    public HashSet<int> GetNotConsumedNotificationsIds(IEnumerable<int> ids) =>
        [.. Collections.SelectMany(one => one.GetNotConsumedNotificationsIds(ids))];

    public void ConsumeAll()
    {
        foreach (var notificator in Collections)
            notificator.ConsumeAllActive();
    }
}

/// <summary>The badge of a button or a tab. A source that several of its units have counts once.</summary>
public class NotificatorUnitAggregator(bool showCount, params IReadOnlyList<INotificatorUnit> units)
    : INotificatorUnitAggregator
{
    public IReadOnlyList<INotificator> Notificators => [.. units.SelectMany(unit => unit.Notificators)];

    public IObservable<BadgeNotificationModel> Model =>
        field ??= NotificationHelper
            .CombineNotifications(Notificators.Distinct())
            .Select(model => model.Numbered(showCount))
            .Reuse(withBehavior: true);
}
