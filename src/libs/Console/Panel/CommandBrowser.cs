/*
 * Builds a row for each category in Show, and the rows of a category's commands only when Mark
 * opens it. A click on a row just raises Chosen; the highlight moves when Mark is called for the
 * chosen command. The two dictionaries map categories and commands to their rows, and are cleared
 * together with the rows they refer to.
 */
namespace Kestro.DevConsole;

/// <summary>Lists the categories of commands, and beside them the commands of one category under the names of their
/// groups.</summary>
public sealed class CommandBrowser : SceneBehaviour
{
    readonly ReactiveEvent<CommandEntry> _chosen = new();
    readonly Dictionary<string, ConsoleEntry> _categoryRows = [];
    readonly Dictionary<CommandEntry, ConsoleEntry> _commandRows = [];
    UserInterface _ui = null!;
    IReadOnlyList<CommandEntry> _entries = [];
    string? _category;

    public SceneObject Categories { get; set; } = null!;
    public ScrollRect Commands { get; set; } = null!;

    internal IObservable<CommandEntry> Chosen => _chosen;

    public void SetDependency(UserInterface ui) => _ui = ui;

    internal void Show(IReadOnlyList<CommandEntry> entries)
    {
        _entries = entries;
        // Null matches no category, so the next Mark builds the command rows anew even if the
        // category has the same name as before.
        _category = null;
        _categoryRows.Clear();
        _commandRows.Clear();
        Categories.DestroyChildren();
        Commands.Content.Object.DestroyChildren();
        foreach (var category in entries.GroupBy(entry => entry.Category))
        {
            // A click on a category chooses its first command, in the order of the list passed in.
            var row = _ui.AddEntry(Categories, category.Key, () => _chosen.Raise(category.First()));
            row.Note.Set(category.Count());
            _categoryRows[category.Key] = row;
        }
    }

    /// <summary>Opens the category of a command and marks both as chosen.</summary>
    internal void Mark(CommandEntry entry)
    {
        // Choosing another command of the open category keeps the rows, and so does not jump back
        // to the top of the list.
        if (_category != entry.Category)
            Open(entry.Category);
        foreach (var (category, row) in _categoryRows)
            row.IsChosen = category == entry.Category;
        foreach (var (command, row) in _commandRows)
            row.IsChosen = command == entry;
        _ui.Update();
        // The entry must come from the list last passed to Show, otherwise this lookup throws.
        Commands.Show(_commandRows[entry].Button.Rect);
    }

    void Open(string category)
    {
        _category = category;
        _commandRows.Clear();
        var list = Commands.Content.Object;
        list.DestroyChildren();
        foreach (var group in _entries.Where(entry => entry.Category == category).GroupBy(entry => entry.Group))
        {
            // Commands with an empty group name get a grid of their own, but no heading.
            if (group.Key != "")
                _ui.AddHeading(list, group.Key);
            var grid = _ui.Views!.Create("console/Grid", Stage, list);
            foreach (var entry in group)
                _commandRows[entry] = _ui.AddEntry(grid, entry.Label, () => _chosen.Raise(entry));
        }
        Commands.JumpTo(default);
    }
}
