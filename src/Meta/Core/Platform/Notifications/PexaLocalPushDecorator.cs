namespace Pexa.Meta.Platform.Notifications;

/// <summary>Limits the reminders: there are never more than two, and none if the player has switched them
/// off.</summary>
public sealed class PexaLocalPushDecorator(LocalPushBase sender, INotificationsActivatedStateHolder state)
    : ILocalPush,
        IInitializable,
        IDisposable
{
    public const int SESSION_PUSH_LIMIT = 2;

    IDisposable? _subscription;

    public void Initialize()
    {
        _subscription = state.NotificationsActivated.Where(isOn => !isOn).Subscribe(_ => ClearAllLocalNotifications());
        sender.Initialize();
    }

    public void SendPushNotification(string identifier, long delay, bool ignorePredelay)
    {
        // Reminders that were already shown don't count towards the limit.
        if (GetAllLocalNotifications().Count(record => !record.isExpired) >= SESSION_PUSH_LIMIT)
            Log.Info($"[Push] Over limit(this is fine): {identifier}");
        else if (state.NotificationsActivated.Value)
            sender.SendPushNotification(identifier, delay, ignorePredelay);
    }

    public void CancelAllLocalNotifications() => sender.CancelAllLocalNotifications();

    public void CancelLocalNotification(RichNotificationData record) => sender.CancelLocalNotification(record);

    public void ClearAllLocalNotifications() => sender.ClearAllLocalNotifications();

    public void ClearLocalNotificationByID(string id) => sender.ClearLocalNotificationByID(id);

    public void ClearLocalNotification(RichNotificationData record) => sender.ClearLocalNotification(record);

    public RichNotificationData? GetLocalNotificationByName(string name) => sender.GetLocalNotificationByName(name);

    public IReadOnlyList<RichNotificationData> GetAllLocalNotifications() => sender.GetAllLocalNotifications();

    public void Dispose() => _subscription?.Dispose();
}
