namespace Kestro.DevConsole;

public interface IConsoleFactory
{
    KestroConsole? Create(KestroConsole template);
}

/// <summary>Copies the template onto the stage.</summary>
/// <param name="prepare">Gives the copy's behaviours their dependencies before they wake up.</param>
public sealed class KestroConsoleFactory(SceneStage stage, Action<SceneObject> prepare) : IConsoleFactory
{
    public KestroConsole? Create(KestroConsole template) =>
        template.Object.Copy(stage, null, prepare) is { IsDestroyed: false } copy ? copy.Get<KestroConsole>() : null;
}

/// <summary>Owns the console, if there is one, and passes commands and tools to it. Without a console the methods do
/// nothing.</summary>
public sealed class ConsoleManager : SceneBehaviour
{
    readonly List<ConsoleTool> _tools = [];
    IConsoleFactory _consoleFactory = null!;
    ViewLibrary _views = null!;
    KestroConsole? _consoleInstance;

    /// <summary>Name of the console's view.</summary>
    public string Template { get; set; } = "";

    public KestroConsole? Console => _consoleInstance is { IsDestroyed: false } console ? console : null;
    public bool ConsoleActive => Console != null;
    public bool IsConsoleOpened => Console is { IsOpened: true };
    public bool IsConsolePanelActive => Console is { IsConsolePanelActive: true };
    public bool IsConsoleFocused => IsConsoleOpened || IsConsolePanelActive;

    public void SetDependency(ViewLibrary views) => _views = views;

    public void Init(IConsoleFactory factory) => _consoleFactory = factory;

    public void SetConsoleActive(bool active)
    {
        if (!active)
            Console?.Object.Destroy();
        else if (Console == null)
        {
            _consoleInstance = _consoleFactory.Create(_views.Template(Template).Get<KestroConsole>()!);
            _consoleInstance!.Object.SetParent(Object);
        }
    }

    public void SetHideWhenClosed(bool hide) => Console?.SetHideWhenClosed(hide);

    /// <summary>Passes commands and tools to the console. All given tools are used; callers that want to leave some out
    /// check <see cref="ConsoleTool.IsAvailable"/> first.</summary>
    public void Setup(ConsoleCommand[] commands, ConsoleTool[] tools)
    {
        if (Console is not { } console)
            return;
        console.SetCommands(commands);
        foreach (var tool in tools)
        {
            tool.OnToolSetUp(console);
            _tools.Add(tool);
        }
    }

    public void Clear()
    {
        if (Console is not { } console)
            return;
        console.ClearCommands();
        foreach (var tool in _tools)
            tool.PreConsoleToolCleanUp(console);
        console.ClearToolButtons();
        console.ClearToolObjects();
        _tools.Clear();
    }
}
