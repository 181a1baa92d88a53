using Engine.Injection;

namespace Engine.Hosting;

/// <param name="Repeat">When set, the notification appears again after each such time, until it is cancelled.</param>
public sealed record Notification(
    int Id,
    string Channel,
    string Title,
    string Text,
    DateTime DueUtc,
    TimeSpan? Repeat = null
);

/// <summary>Shows reminders on the desktop to players who have turned to another window. While the game has the focus,
/// none appear. They are forgotten when the program ends.</summary>
public sealed class Notifications(AppState app, ProgramStarter? start = null, Func<DateTime>? utcNow = null) : ITickable
{
    readonly Dictionary<string, string> channels = [];
    readonly List<Notification> planned = [];

    /// <summary>True where notifications can be shown. Desktops don't ask the player for permission.</summary>
    public static bool IsPermitted => OperatingSystem.IsLinux();

    public IReadOnlyList<Notification> Planned => planned;

    /// <param name="name">The name that the player sees as the sender.</param>
    public void AddChannel(string id, string name) => channels[id] = name;

    /// <summary>Adds a notification. It replaces one with the same id.</summary>
    public void Schedule(Notification notification)
    {
        Cancel(notification.Id);
        planned.Add(notification);
    }

    public void Cancel(int id) => planned.RemoveAll(notification => notification.Id == id);

    public void CancelAll() => planned.Clear();

    public void Tick()
    {
        var now = utcNow?.Invoke() ?? DateTime.UtcNow;
        for (var i = planned.Count - 1; i >= 0; i--)
        {
            var due = planned[i];
            if (due.DueUtc > now)
                continue;
            if (due.Repeat is { Ticks: > 0 } again)
                planned[i] = due with { DueUtc = now + again };
            else
                planned.RemoveAt(i);
            if (app.Focused || !IsPermitted)
                continue;
            (start ?? Programs.Start)(
                "notify-send",
                $"--app-name={channels.GetValueOrDefault(due.Channel, AppState.Id)}",
                "--",
                due.Title,
                due.Text
            );
        }
    }
}
