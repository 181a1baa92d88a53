namespace Pexa.Meta.PresentationModels;

/// <summary>How several badges make one: the first that counts anything gives the kind, and all of that kind add up.</summary>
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

    /// <summary>Begins when each source has given a value.</summary>
    public static IObservable<BadgeNotificationModel> CombineNotifications(
        params IEnumerable<IObservable<BadgeNotificationModel>> sources
    ) => sources.DefaultIfEmpty(CreateEmptyBadgeModel()).CombineLatest(GetNotificationModel);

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
