using Kestro.DevConsole;

namespace Pexa.Meta.Tests;

static class SessionConsole
{
    public static KestroConsole Console(this Session session) => session.Get<ConsoleManager>().Console!;

    public static CommandEntry Command(this Session session, string path)
    {
        var entry = session.Console().Commands.Single(command => command.Path == path);
        entry.Refresh();
        return entry;
    }

    /// <summary>Fills in variables by their labels and presses Run. Gives what the console says against it, or null.</summary>
    public static string? TryCheat(this Session session, string path, params (string Label, object Value)[] values)
    {
        var entry = session.Command(path);
        foreach (var (label, value) in values)
            entry.Variables.First(variable => variable.Label == label).TrySet($"{value}");
        return session.Console().Run(entry);
    }

    /// <summary>The same for a command that must run, until the server has answered.</summary>
    public static void Cheat(this Session session, string path, params (string Label, object Value)[] values)
    {
        Assert.Null(session.TryCheat(path, values));
        session.Settle();
    }

    /// <summary>The lines of the console's log. It hears the tests that run beside this one, too.</summary>
    public static IEnumerable<string> ConsoleLines(this Session session) =>
        session.Get<ConsoleLog>().Read().Select(line => line.Message);
}
