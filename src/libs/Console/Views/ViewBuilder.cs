namespace Kestro.DevConsole;

/// <summary>A row of a page of the console.</summary>
public abstract class ViewNode;

/// <param name="icon">A sprite of content/sprites/console.</param>
public sealed class CategoryNode(string title, string? icon = null) : ViewNode
{
    public string Title => title;
    public string? Icon => icon;
}

/// <summary>Grows with its text.</summary>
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

/// <summary>Says what a page of the console holds. Commands show one with
/// <see cref="LogConsole.PushSubView"/>.</summary>
public class ViewBuilder(string title)
{
    public string Title => title;
    public List<ViewNode> Nodes { get; } = [];

    public event Action? Changed;

    public virtual void OnPrepareToShow() { }

    public virtual void OnPrepareToHide() { }

    /// <summary>The page shows the nodes as they are now.</summary>
    protected void Rebuild() => Changed?.Invoke();

    protected T Add<T>(T node)
        where T : ViewNode
    {
        Nodes.Add(node);
        return node;
    }
}
