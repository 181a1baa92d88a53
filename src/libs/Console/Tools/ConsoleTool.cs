namespace Kestro.DevConsole;

/// <summary>An addition to the console's bar. It lives as long as the commands that were added with it.</summary>
public abstract class ConsoleTool : SceneBehaviour
{
    public abstract bool IsAvailable(bool isPvp);

    public abstract void OnToolSetUp(KestroConsole console);

    public virtual void PreConsoleToolCleanUp(KestroConsole console) { }
}

public sealed class ConsoleToolButton : SceneBehaviour
{
    public Toggle Toggle { get; set; } = null!;
    public Label Title { get; set; } = null!;

    public void SetButtonLabel(string text) => Title.Text = text;
}
