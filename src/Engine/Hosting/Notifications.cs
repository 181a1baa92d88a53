using Engine.Injection;

namespace Engine.Hosting;

/// <param name="Repeat">Comes again after that, until it is cancelled.</param>
public sealed record Notification(
    int Id,
    string Channel,
    string Title,
    string Text,
    DateTime DueUtc,
    TimeSpan? Repeat = null
);

/// <summary>Reminders on the desktop, for a player who has turned to another window. They last as long as the program runs, and are
/// not shown while he is with it.</summary>
public sealed class Notifications(AppState app, ProgramStarter? start = null, Func<DateTime>? utcNow = null) : ITickable
{
    readonly Dictionary<string, string> channels = [];
    readonly List<Notification> planned = [];

    /// <summary>Desktops ask nobody; but not all have a way to show one.</summary>
    public static bool IsPermitted => OperatingSystem.IsLinux();

    public IReadOnlyList<Notification> Planned => planned;

    /// <param name="name">What the player is told that it comes from.</param>
    public void AddChannel(string id, string name) => channels[id] = name;

    /// <summary>Takes the place of one with the same id.</summary>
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
