/*
 * Sends a local notification that is picked from the pool by its identifier, or prints the local
 * notifications that the push service reports.
 */
using Pexa.Meta.Platform.Notifications;

namespace Pexa.Meta.Cheats;

[ExecutableCommand("Notifications/PushSend")]
public sealed class PushSendCommand(ILocalPush push, INotificationsPoolHolder pool) : PrintingCommand
{
    [Variable("Identifier", Dropdown = nameof(GetIdentifiers))]
    public string identifier = "";

    [Variable("Delay")]
    public long delay;

    public string[] GetIdentifiers() => [.. pool.GetAllNotifications().Select(record => record.Identifier)];

    public override void Execute() => push.SendPushNotification(identifier, delay, ignorePredelay: false);
}

[ExecutableCommand("Notifications/PushPrint")]
public sealed class PushPrintCommand(ILocalPush push) : PrintingCommand
{
    public override void Execute()
    {
        // Each entry brings its own leading line break, so the list starts below the heading.
        // Without notifications, only the heading is logged.
        var lines = push.GetAllLocalNotifications()
            .Select(record => $"\n[{record.Name}:{record.FireDate}] {record.Title} {record.Message}");
        Log.Info($"Notifications: {string.Concat(lines)}");
    }
}
