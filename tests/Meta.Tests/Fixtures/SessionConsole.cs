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

    /// <summary>Fills in variables by their labels, and presses Run. Returns the objection of the console, or
    /// null.</summary>
    public static string? TryCheat(this Session session, string path, params (string Label, object Value)[] values)
    {
        var entry = session.Command(path);
        foreach (var (label, value) in values)
            entry.Variables.First(variable => variable.Label == label).TrySet($"{value}");
        return session.Console().Run(entry);
    }

    /// <summary>Runs a command that the console must accept, and waits until the server has answered.</summary>
    public static void Cheat(this Session session, string path, params (string Label, object Value)[] values)
    {
        Assert.Null(session.TryCheat(path, values));
        session.Settle();
    }

    /// <summary>Returns the lines of the console's log. They include those of tests that run at the same
    /// time.</summary>
    public static IEnumerable<string> ConsoleLines(this Session session) =>
        session.Get<ConsoleLog>().Read().Select(line => line.Message);
}
