namespace Kestro.DevConsole;

public abstract partial class LogConsole
{
    readonly List<SceneObject> _toolObjects = [];

    public SceneObject ToolBar { get; set; } = null!;

    /// <summary>Where the objects of tools stand: in the bar, after its buttons.</summary>
    public SceneObject ToolShelf { get; set; } = null!;

    /// <param name="onToggled">Gets the new state at each press.</param>
    public void AddToolButton(string label, Action<bool> onToggled)
    {
        var button = UI.Views!.Create<ConsoleToolButton>("console/ToolButton", ToolBar);
        button.SetButtonLabel(label);
        button.Toggle.Changed.Subscribe(onToggled);
    }

    /// <summary>It stays where it is, and is destroyed with the other tools.</summary>
    public void AddToolObject(SceneObject tool) => _toolObjects.Add(tool);

    public void ClearToolButtons() => ToolBar.DestroyChildren();

    public void ClearToolObjects()
    {
        foreach (var tool in _toolObjects)
            tool.Destroy();
        _toolObjects.Clear();
    }
}
