namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Combines several badges into one. The first badge with a count decides the icon type, and the counts of that type
/// are added up.
/// </summary>
public static class NotificationHelper
{
    public static BadgeNotificationModel GetNotificationModel(IEnumerable<BadgeNotificationModel> models)
    {
        var iconType = GetBadgeNotificationIconType(models);
        return new BadgeNotificationModel(SumOfType(models, iconType), iconType);
    }

    public static BadgeNotificationIconType GetBadgeNotificationIconType(IEnumerable<BadgeNotificationModel> models) =>
        models.FirstOrDefault(model => model.Count > 0).NotificationType;

    public static int SumOfType(IEnumerable<BadgeNotificationModel> models, BadgeNotificationIconType iconType) =>
        models.Where(model => model.NotificationType == iconType).Sum(model => model.Count);

    /// <summary>The combined badge. It has its first value once each source has given one.</summary>
    public static IObservable<BadgeNotificationModel> CombineNotifications(
        params IEnumerable<IObservable<BadgeNotificationModel>> sources
    ) => sources.DefaultIfEmpty(CreateEmptyBadgeModel()).CombineLatest(GetNotificationModel);

    public static IObservable<BadgeNotificationModel> CombineNotifications(IEnumerable<INotificator> notificators) =>
        CombineNotifications(notificators.Select(notificator => notificator.Model));

    public static BadgeNotificationIconType TryConvertToCount(BadgeNotificationIconType iconType) =>
        iconType == BadgeNotificationIconType.Default ? BadgeNotificationIconType.Count : iconType;

    /// <summary>Turns a plain dot into a dot with a number if <paramref name="showCount"/> is set.</summary>
    public static BadgeNotificationModel Numbered(this BadgeNotificationModel model, bool showCount) =>
        showCount ? model with { NotificationType = TryConvertToCount(model.NotificationType) } : model;

    /// <summary>An inactive badge that never changes and never completes.</summary>
    public static IObservable<BadgeNotificationModel> CreateEmptyBadgeModel() =>
        Observable.Never<BadgeNotificationModel>().StartWith(BadgeNotificationModel.Inactive);
}
