using Engine.Hosting;
using Engine.Input;
using Engine.Scenes;

namespace Engine.UI;

public enum DisplayStyle
{
    Flex,
    None,
}

/// <summary>A part of a menu that is built in code. Elements form their own tree over the scene objects that lay out,
/// draw and click them. Put the <see cref="Object"/> of the topmost element under a canvas.</summary>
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

    /// <summary>Names of the styles for this element, such as "slide-toggle". Where styles disagree, the last one
    /// wins.</summary>
    public IReadOnlyList<string> Classes => classes;

    /// <summary>The library that defines the styles (<see cref="ViewLibrary.Dress"/>). Set it on the topmost
    /// element.</summary>
    public ViewLibrary? Styles
    {
        get => Parent?.Styles ?? styles;
        set
        {
            styles = value;
            Dress();
        }
    }

    /// <summary>Null means that nothing was set, and shows the element.</summary>
    public DisplayStyle? Display
    {
        get => display;
        set
        {
            display = value;
            Object.Active = value != DisplayStyle.None;
        }
    }

    /// <summary>Whether the tree belongs to a tool and not to the running game. Set it on the topmost
    /// element.</summary>
    public bool IsEditorPanel
    {
        get => Parent?.IsEditorPanel ?? isEditorPanel;
        set => isEditorPanel = value;
    }

    /// <summary>Makes an element the last child, whatever parent it had before.</summary>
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

    /// <summary>Calls the handler for each event of a type that happens to this element or one below.</summary>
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
        for (var element = this; element != null && !happened.IsStopped; element = element.Parent)
        for (var i = 0; i < element.handlers.Count; i++)
            element.handlers[i](happened);
    }
}

/// <summary>Passes the clicks and keys of a scene object on to its element.</summary>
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
        // Tools get the key itself, and no submit event.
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
