namespace Pexa.Meta.Platform.Notifications;

/// <summary>Reminders for a player who is away. To cancel one takes it from the platform; to clear it also forgets it.</summary>
public interface ILocalPush
{
    void Initialize();
    void CancelAllLocalNotifications();
    void CancelLocalNotification(RichNotificationData record);

    /// <param name="delay">Seconds; with 0 the configured delay holds.</param>
    void SendPushNotification(string identifier, long delay, bool ignorePredelay);

    void ClearAllLocalNotifications();
    void ClearLocalNotificationByID(string id);
    void ClearLocalNotification(RichNotificationData record);
    RichNotificationData? GetLocalNotificationByName(string name);
    IReadOnlyList<RichNotificationData> GetAllLocalNotifications();
}

/// <summary>Keeps the list and a platform in step.</summary>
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

    /// <summary>Afterwards the platform has just those of the list that are still to come.</summary>
    protected void SendAll()
    {
        CancelAllLocalNotifications();
        scheduled.Refresh();
        foreach (var record in scheduled.GetNotifications())
            Send(record);
    }
}
