using Kestro.Localization;

namespace Pexa.Meta.Platform.Notifications;

/// <summary>Schedules reminders on a platform with a notification centre and channels. A desktop uses the engine's
/// notification centre, which only works while the program runs.</summary>
public sealed class LocalPushAndroid(
    INotificationsPoolHolder pool,
    IPushNotifications scheduled,
    Engine.Hosting.Notifications centre,
    IAppSettings<PushNotificationConfig> config,
    ILocalizationProvider localization
) : LocalPushBase(pool, scheduled)
{
    bool _hasChannels;

    /// <summary>Schedules the stored reminders again, because the notification centre has lost those of the last
    /// run.</summary>
    public override void Initialize() => SendAll();

    public override void CancelAllLocalNotifications() => centre.CancelAll();

    public override void CancelLocalNotification(RichNotificationData record) => centre.Cancel(record.CalculateHash());

    protected override void Send(RichNotificationData record)
    {
        RegisterChannels();
        var channel = record.ProfileName ?? NotificationsConstants.DEFAULT_CHANEL_ID;
        centre.Schedule(
            new Notification(
                record.CalculateHash(),
                channel,
                record.Title,
                record.Message,
                record.FireDate.ToUniversalTime()
            )
        );
    }

    void RegisterChannels()
    {
        if (_hasChannels)
            return;
        _hasChannels = true;
        foreach (var channel in config.Settings.pushNotificationChannels)
        {
            var name = string.IsNullOrEmpty(channel.channelName) ? channel.profileName : channel.channelName;
            centre.AddChannel(channel.profileName, channel.translate ? localization.Get(name).Value : name);
        }
    }
}

/// <summary>Keeps the list of reminders, but never schedules any.</summary>
public sealed class LocalPushIOS(
    INotificationsPoolHolder pool,
    IPushNotifications scheduled,
    INotificationSpriteProvider sprites
) : LocalPushBase(pool, scheduled)
{
    /// <summary>Loads images for reminders. It isn't used until <see cref="CheckRichPushAvailability"/> returns
    /// true.</summary>
    public INotificationSpriteProvider Sprites => sprites;

    public static bool CheckRichPushAvailability() => false;

    public static string PathToUrl(string path) => $"file:///private{path}";

    public override void CancelAllLocalNotifications() { }

    public override void CancelLocalNotification(RichNotificationData record) { }

    protected override void Send(RichNotificationData record) { }
}

/// <summary>Only logs reminders, for a desktop that can't show them.</summary>
public sealed class LocalPushStandalone(INotificationsPoolHolder pool, IPushNotifications scheduled)
    : LocalPushBase(pool, scheduled)
{
    public override void CancelAllLocalNotifications() =>
        Log.Info("Platform not supported - CancelAllLocalNotifications");

    public override void CancelLocalNotification(RichNotificationData record) =>
        Log.Info($"Platform not supported - CancelLocalNotification: {record}");

    protected override void Send(RichNotificationData record) =>
        Log.Info($"Platform not supported - SendNotification {DateTime.Now} - {record}");
}
