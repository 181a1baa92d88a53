namespace Pexa.Meta.PresentationModels;

/// <summary>How several badges make one: the first that counts anything gives the kind, and all of that kind add up.</summary>
public static class NotificationHelper
{
    public static BadgeNotificationModel Combine(IEnumerable<BadgeNotificationModel> models)
    {
        var combined = BadgeNotificationModel.Inactive;
        foreach (var model in models.Where(model => model.Count > 0))
            if (combined.Count == 0 || model.NotificationType == combined.NotificationType)
                combined = model with { Count = combined.Count + model.Count };
        return combined;
    }

    /// <summary>Begins when each source has given a value.</summary>
    public static IObservable<BadgeNotificationModel> CombineNotifications(
        params IEnumerable<IObservable<BadgeNotificationModel>> sources
    ) => sources.DefaultIfEmpty(CreateEmptyBadgeModel()).CombineLatest(Combine);

    public static IObservable<BadgeNotificationModel> CombineNotifications(IEnumerable<INotificator> notificators) =>
        CombineNotifications(notificators.Select(notificator => notificator.Model));

    public static BadgeNotificationIconType TryConvertToCount(BadgeNotificationIconType iconType) =>
        iconType == BadgeNotificationIconType.Default ? BadgeNotificationIconType.Count : iconType;

    /// <summary>A plain dot gets its number, if that is wanted.</summary>
    public static BadgeNotificationModel Numbered(this BadgeNotificationModel model, bool showCount) =>
        showCount ? model with { NotificationType = TryConvertToCount(model.NotificationType) } : model;

    /// <summary>No badge, for ever.</summary>
    public static IObservable<BadgeNotificationModel> CreateEmptyBadgeModel() =>
        Observable.Never<BadgeNotificationModel>().StartWith(BadgeNotificationModel.Inactive);
}
