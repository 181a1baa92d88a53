/*
 * Sorts the commands for the browser and the finder, and handles choosing and running one. Both
 * ways of choosing lead to Choose, which saves the command's path. If the commands view is open,
 * Choose shows the command directly; otherwise it opens the view, and ShowCommands finds the
 * command again by the saved path.
 */
namespace Kestro.DevConsole;

public abstract partial class LogConsole
{
    const string LastChosenKey = "Console_LastCommand";

    public AutoCompleteInputField Finder { get; set; } = null!;

    /// <summary>Commands in the order in which the browser lists them.</summary>
    public IReadOnlyList<CommandEntry> Commands { get; private set; } = [];

    /// <summary>Replaces the previous commands and restores the saved values of the new ones.</summary>
    public void SetCommands(IEnumerable<ConsoleCommand> commands)
    {
        // The label is compared without spaces and in upper case, so "Add gold" is sorted as
        // "ADDGOLD".
        Commands =
        [
            .. from command in commands
            let entry = new CommandEntry(command, _prefs)
            orderby entry.Category, entry.Group, entry.Order, entry.Label.Replace(" ", "").ToUpperInvariant()
            select entry,
        ];
        Finder.Clear();
        // Find accepts a label as well as a path, so both are offered. Distinct drops texts that
        // occur twice.
        Finder.Initialize([.. Commands.SelectMany(entry => new[] { entry.Label, entry.Path }).Distinct()]);
        if (View == ConsoleView.Commands)
            ShowCommands();
    }

    /// <summary>Runs a command like the Run button does. Returns null if it has run, otherwise the reason why
    /// not.</summary>
    public string? Run(CommandEntry entry)
    {
        var problem = entry.Run();
        // A command may destroy the console while it runs, and then the page must not be touched
        // any more.
        if (IsDestroyed)
            return problem;
        Page.ShowProblem(problem);
        if (problem == null && entry.Command.ClosesAfterExecute)
            Close();
        return problem;
    }

    void ShowCommands()
    {
        Browser.Show(Commands);
        var last = _prefs.GetString(LastChosenKey);
        var largestCategory = Commands.GroupBy(entry => entry.Category).MaxBy(category => category.Count());
        // If no command has the saved path, the first one of the largest category is shown.
        // Without commands the page stays empty.
        if ((Commands.FirstOrDefault(entry => entry.Path == last) ?? largestCategory?.First()) is { } first)
            Show(first);
        else
            Page.Show(null);
    }

    void Choose(CommandEntry entry)
    {
        _prefs.SetString(LastChosenKey, entry.Path, saveNow: true);
        // A notification would call Find with the empty text.
        Finder.SetTextWithoutNotify("");
        if (View == ConsoleView.Commands)
            Show(entry);
        else
            ShowView(ConsoleView.Commands);
    }

    void Show(CommandEntry entry)
    {
        Browser.Mark(entry);
        Page.Show(new CommandViewBuilder(entry));
    }

    void Find(string name)
    {
        // If several commands share a label, the first in browser order is chosen.
        if (Commands.FirstOrDefault(entry => entry.Label == name || entry.Path == name) is { } found)
            Choose(found);
    }
}
