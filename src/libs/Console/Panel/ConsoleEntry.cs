/*
 * Provides the row that stands for a category, a command or a choice, and the helpers that create
 * such rows, add headings between them and empty a list.
 */
namespace Kestro.DevConsole;

/// <summary>An entry of a list to choose from: a category, a command or a value.</summary>
public sealed class ConsoleEntry : SceneBehaviour
{
    public Button Button { get; set; } = null!;
    public Label Title { get; set; } = null!;
    public Label Note { get; set; } = null!;
    public SceneObject Chosen { get; set; } = null!;
    public Color PlainColor { get; set; }
    public Color ChosenColor { get; set; }

    internal bool IsChosen
    {
        set
        {
            Chosen.Active = value;
            Title.Color = Note.Color = value ? ChosenColor : PlainColor;
        }
    }
}

/// <summary>Helpers that fill the lists of the console.</summary>
static class ConsoleRows
{
    /// <summary>
    /// Runs the given action at each click. The note is left as created: the caller fills it if
    /// needed, as the list of categories does with its counts.
    /// </summary>
    public static ConsoleEntry AddEntry(this UserInterface ui, SceneObject parent, string title, Action choose)
    {
        var entry = ui.Views!.Create<ConsoleEntry>("console/Entry", parent);
        entry.Title.Text = title;
        entry.Button.Clicked.Subscribe(_ => choose());
        return entry;
    }

    public static void AddHeading(this UserInterface ui, SceneObject parent, string title, string? icon = null)
    {
        var label = ui.Views!.Create<Label>("console/Heading", parent);
        // An icon name becomes a sprite within the text, in front of the title.
        label.Text = icon == null ? title : $"<sprite=console/{icon}> {title}";
    }

    public static void DestroyChildren(this SceneObject parent)
    {
        // The copy keeps the loop independent of the list of children, which may change as they
        // are destroyed.
        foreach (var child in parent.Children.ToArray())
            child.Destroy();
    }
}
