/*
 * Shows one named view on a stage and shows it anew when a view file changes. The constructor
 * registers the stage with the host, which then drives Frame. Frame compares the newest write time
 * in the views folder with the one last seen. Dispose takes the stage off the host before it
 * releases the screen and the world.
 */
using Engine.Content;
using Engine.Entities;
using Engine.Hosting;
using Engine.Input;

namespace Pexa.App;

/// <summary>Shows one view, in order to judge it. When its file is saved, the new version appears at once.</summary>
sealed class ViewStage : IStage, IFrameStep
{
    readonly StageTools _tools;
    readonly string _name;
    readonly ViewScreen _screen;
    DateTime _shownFrom;
    double _checkedAt;

    public ViewStage(StageTools tools, string name)
    {
        _tools = tools;
        _name = name;
        World = new World("Gallery");
        _screen = new ViewScreen(tools);
        _screen.Show(name);
        _shownFrom = LastChange();
        tools.Host.Add(this);
    }

    public World World { get; }
    public string? Result => _tools.Input.WasPressed(Key.F10) ? "left" : null;

    DateTime LastChange() =>
        Directory
            .EnumerateFiles(_tools.Content.PathOf("views"), "*.json", SearchOption.AllDirectories)
            .Max(File.GetLastWriteTimeUtc);

    public void Frame(in FrameTime time)
    {
        if (time.UnscaledElapsed < _checkedAt + 0.5)
            return;
        _checkedAt = time.UnscaledElapsed;
        if (LastChange() is var change && change == _shownFrom)
            return;
        // Stored before the view is shown, so a file with an error is logged once and tried again
        // only after the next change.
        _shownFrom = change;
        try
        {
            _screen.Show(_name);
        }
        catch (ContentException error)
        {
            Log.Error(error.Message);
        }
    }

    public void Dispose()
    {
        _tools.Host.Remove(this);
        _screen.Dispose();
        World.Dispose();
    }
}
