namespace Pexa.Meta.Platform.Notifications;

/// <summary>Schedules reminders for a player who is away. Cancelling a reminder removes it from the platform only;
/// clearing it also removes it from the stored list.</summary>
public interface ILocalPush
{
    void Initialize();
    void CancelAllLocalNotifications();
    void CancelLocalNotification(RichNotificationData record);

    /// <param name="delay">Delay in seconds; 0 for the configured delay.</param>
    void SendPushNotification(string identifier, long delay, bool ignorePredelay);

    void ClearAllLocalNotifications();
    void ClearLocalNotificationByID(string id);
    void ClearLocalNotification(RichNotificationData record);
    RichNotificationData? GetLocalNotificationByName(string name);
    IReadOnlyList<RichNotificationData> GetAllLocalNotifications();
}

/// <summary>Keeps the stored list of reminders and those of the platform in agreement.</summary>
public abstract class LocalPushBase(INotificationsPoolHolder pool, IPushNotifications scheduled) : ILocalPush
{
    public virtual void Initialize() { }

    public abstract void CancelAllLocalNotifications();

    public abstract void CancelLocalNotification(RichNotificationData record);

    public void SendPushNotification(string identifier, long delay, bool ignorePredelay)
    {
        if (pool.TryGetNotificationByIdentifier(identifier, out var record))
            scheduled.Add(record, identifier, delay, ignorePredelay);
        else
            Log.Error($"Notification {identifier} is not registered");
        SendAll();
        scheduled.Save();
    }

    public void ClearAllLocalNotifications()
    {
        CancelAllLocalNotifications();
        scheduled.GetNotifications().Clear();
        scheduled.Save();
    }

    public void ClearLocalNotificationByID(string id)
    {
        if (scheduled.GetNotifications().Find(record => record.Identifier == id) is { } found)
            ClearLocalNotification(found);
    }

    public void ClearLocalNotification(RichNotificationData record)
    {
        CancelLocalNotification(record);
        scheduled.GetNotifications().RemoveAll(other => other.Name == record.Name);
        scheduled.Save();
    }

    public RichNotificationData? GetLocalNotificationByName(string name) => scheduled.GetNotificationByName(name);

    public IReadOnlyList<RichNotificationData> GetAllLocalNotifications() => scheduled.GetNotifications();

    protected abstract void Send(RichNotificationData record);

    /// <summary>Replaces all reminders of the platform by those of the list that haven't expired.</summary>
    protected void SendAll()
    {
        CancelAllLocalNotifications();
        scheduled.Refresh();
        foreach (var record in scheduled.GetNotifications())
            Send(record);
    }
}
