namespace Kestro.DevConsole;

/// <summary>A row of a console page.</summary>
public abstract class ViewNode;

/// <param name="icon">Name of a sprite in content/sprites/console.</param>
public sealed class CategoryNode(string title, string? icon = null) : ViewNode
{
    public string Title => title;
    public string? Icon => icon;
}

/// <summary>A row of text, which grows with its text.</summary>
public sealed class TextNode(string text = "") : ViewNode
{
    public string Text { get; set; } = text;
}

public sealed class ChoiceNode(string text, bool isChosen, Action choose) : ViewNode
{
    public string Text => text;
    public bool IsChosen => isChosen;
    public Action Choose => choose;
}

public sealed class VariableNode(CommandVariable variable) : ViewNode
{
    public CommandVariable Variable => variable;
}

/// <summary>Describes the contents of a console page. Commands show one with
/// <see cref="LogConsole.PushSubView"/>.</summary>
public class ViewBuilder(string title)
{
    public string Title => title;
    public List<ViewNode> Nodes { get; } = [];

    public event Action? Changed;

    public virtual void OnPrepareToShow() { }

    public virtual void OnPrepareToHide() { }

    /// <summary>Makes the page show the current nodes.</summary>
    protected void Rebuild() => Changed?.Invoke();

    protected T Add<T>(T node)
        where T : ViewNode
    {
        Nodes.Add(node);
        return node;
    }
}
