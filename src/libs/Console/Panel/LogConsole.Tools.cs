namespace Kestro.DevConsole;

public abstract partial class LogConsole
{
    readonly List<SceneObject> _toolObjects = [];

    public SceneObject ToolBar { get; set; } = null!;

    /// <summary>Parent for the objects of tools: the part of the bar after its buttons.</summary>
    public SceneObject ToolShelf { get; set; } = null!;

    /// <param name="onToggled">Called with the new state at each press.</param>
    public void AddToolButton(string label, Action<bool> onToggled)
    {
        var button = UI.Views!.Create<ConsoleToolButton>("console/ToolButton", ToolBar);
        button.SetButtonLabel(label);
        button.Toggle.Changed.Subscribe(onToggled);
    }

    /// <summary>Registers an object that is destroyed together with the tools. Its parent is not changed.</summary>
    public void AddToolObject(SceneObject tool) => _toolObjects.Add(tool);

    public void ClearToolButtons() => ToolBar.DestroyChildren();

    public void ClearToolObjects()
    {
        foreach (var tool in _toolObjects)
            tool.Destroy();
        _toolObjects.Clear();
    }
}
