using Pexa.Platform;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Combines notificators into one badge. All observers of the badge share one subscription to the notificators.
/// </summary>
public class NotificatorUnit(params IReadOnlyList<INotificator> notificators) : INotificatorUnit
{
    public IReadOnlyList<INotificator> Notificators => notificators;
    public IObservable<BadgeNotificationModel> Model =>
        field ??= NotificationHelper.CombineNotifications(notificators).Reuse(withBehavior: true);
}

/// <summary>A unit that also has a badge for each item id, combined over its notificators.</summary>
public class CollectionNotificatorUnit(params IReadOnlyList<ICollectionNotificator> notificators)
    : NotificatorUnit(notificators),
        ICollectionNotificatorUnit
{
    IEnumerable<ICollectionNotificator> Collections => Notificators.Cast<ICollectionNotificator>();

    public IObservable<BadgeNotificationModel> GetItemModel(int id) =>
        NotificationHelper
            .CombineNotifications(Collections.Select(notificator => notificator.GetItemModel(id)))
            .DistinctUntilChanged();

    public IObservable<BadgeNotificationModel> GetFilteredModel(IEnumerable<int> filter, bool showCount) =>
        NotificationHelper.CombineNotifications(
            Collections.Select(notificator => notificator.GetFilteredModel(filter, showCount))
        );

    public HashSet<int> GetNotConsumedNotificationsIds(IEnumerable<int> ids) =>
        [.. Collections.SelectMany(notificator => notificator.GetNotConsumedNotificationsIds(ids))];

    public void ConsumeAll()
    {
        foreach (var notificator in Collections)
            notificator.ConsumeAllActive();
    }
}

/// <summary>
/// The badge of a button or a tab. A notificator that belongs to several of its units is counted once.
/// </summary>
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
