using Engine.Hosting;
using Engine.Input;
using Engine.Scenes;

namespace Engine.UI;

public enum DisplayStyle
{
    Flex,
    None,
}

/// <summary>A part of a menu that is built from code: a tree of its own over the scene objects, which place, show and click
/// it. Put the <see cref="Object"/> of the topmost under a canvas.</summary>
public class VisualElement
{
    readonly List<VisualElement> children = [];
    readonly List<string> classes = [];
    readonly List<Action<ElementEvent>> handlers = [];
    DisplayStyle? display;
    ViewLibrary? styles;
    bool isEditorPanel;

    public VisualElement(string name = "")
    {
        Object = new SceneObject(name);
        Object.Add<RectTransform>();
        Object.Add<ElementInput>().Element = this;
    }

    public SceneObject Object { get; }
    public VisualElement? Parent { get; private set; }
    public IReadOnlyList<VisualElement> Children => children;

    /// <summary>What the element is to styles, such as "slide-toggle". The last one has the last word.</summary>
    public IReadOnlyList<string> Classes => classes;

    /// <summary>Where the looks of classes come from (<see cref="ViewLibrary.Dress"/>). Said at the top of the tree.</summary>
    public ViewLibrary? Styles
    {
        get => Parent?.Styles ?? styles;
        set
        {
            styles = value;
            Dress();
        }
    }

    /// <summary>Null: nothing is said, which shows it.</summary>
    public DisplayStyle? Display
    {
        get => display;
        set
        {
            display = value;
            Object.Active = value != DisplayStyle.None;
        }
    }

    /// <summary>Whether the tree belongs to a tool and not to the running game. Said at its top.</summary>
    public bool IsEditorPanel
    {
        get => Parent?.IsEditorPanel ?? isEditorPanel;
        set => isEditorPanel = value;
    }

    /// <summary>Puts an element last among the children, wherever it was before.</summary>
    public void Add(VisualElement child)
    {
        child.Object.SetParent(Object);
        child.Parent?.children.Remove(child);
        child.Parent = this;
        children.Add(child);
        child.Dress();
    }

    public void AddClass(string name)
    {
        if (classes.Contains(name))
            return;
        classes.Add(name);
        Dress();
    }

    public void RemoveClass(string name)
    {
        if (classes.Remove(name))
            Dress();
    }

    void Dress()
    {
        if (Styles is not { } looks)
            return;
        foreach (var child in children)
            child.Dress();
        foreach (var name in classes)
            looks.Dress(Object, name);
    }

    public void EnableClass(string name, bool on)
    {
        if (on)
            AddClass(name);
        else
            RemoveClass(name);
    }

    /// <summary>Calls back for events of a type here and below.</summary>
    public void Register<T>(Action<T> handler)
        where T : ElementEvent =>
        handlers.Add(happened =>
        {
            if (happened is T match)
                handler(match);
        });

    public void Send(ElementEvent happened)
    {
        happened.Target = this;
        for (var at = this; at != null && !happened.IsStopped; at = at.Parent)
        for (var i = 0; i < at.handlers.Count; i++)
            at.handlers[i](happened);
    }
}

/// <summary>Hands what happens to an object to its element.</summary>
sealed class ElementInput : SceneBehaviour, IPointerClick, ISubmit
{
    static readonly Key[] Keys = Enum.GetValues<Key>()[1..];

    public VisualElement Element = null!;

    public void OnPointerClick(PointerData pointer)
    {
        if (pointer.Button == MouseButton.Left)
            Element.Send(new ClickEvent());
    }

    public void OnSubmit()
    {
        // Tools take the keys as they are.
        if (!Element.IsEditorPanel)
            Element.Send(new NavigationSubmitEvent());
    }

    protected internal override void OnFrame(in FrameTime time)
    {
        var ui = UserInterface.Of(Stage.Picture);
        if (ui.Focus.Selected != Object || !ui.Devices.AnyKey)
            return;
        foreach (var key in Keys)
            if (ui.Devices.WasPressed(key))
                Element.Send(new KeyDownEvent(key));
    }
}
