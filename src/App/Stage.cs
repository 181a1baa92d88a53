using Engine.Audio;
using Engine.Content;
using Engine.Entities;
using Engine.Hosting;
using Engine.Injection;
using Engine.Input;
using Engine.Rendering;
using Engine.UI.Journeys;
using Pexa.Meta.PresentationModels;

namespace Pexa.App;

/// <summary>What the program gives to a stage, with a window or without.</summary>
/// <param name="Journey">The script that plays, to which a stage may add commands; null if a person plays.</param>
sealed record StageTools(
    GameHost Host,
    ContentFolder Content,
    InputDevices Input,
    RenderScene Picture,
    SoundMixer Sound,
    Options Options,
    Journey? Journey
)
{
    /// <summary>The log files of the run; null if it writes none.</summary>
    public Pexa.Platform.LogsProvider? Logs { get; init; }

    public Proofreading? Proofreading { get; init; }

    /// <summary>Receives the part of the start that is done, from 0 to 1, while a session is built. Null if nobody
    /// waits for it.</summary>
    public Action<float>? Progress { get; init; }

    /// <summary>False in runs without a picture, whose worlds leave out whatever only serves the picture.</summary>
    public bool HasScreen => Options.HasScreen;

    /// <summary>True if the picture must never stop, because a person plays or a script that acts like one. All other
    /// runs must give the same result each time.</summary>
    public bool IsLive => Options.IsLive;

    public required IGameWindow Window { get; init; }

    /// <summary>Lets the video settings of a session change the window and the drawing. Settings on the command line
    /// win over those of the player.</summary>
    public void BindPicture(Container session)
    {
        session.Given(Window).As<IGameWindow>();
        if (!Options.HasRender)
            session.Given(Options.Render);
    }
}

/// <summary>Something that the program can run: a match, the menus, a gallery. A stage adds its worlds and steps to the
/// host, and removes them when it is disposed.</summary>
interface IStage : IDisposable
{
    /// <summary>The world whose ticks are measured, whose systems are listed, and whose final state gives the
    /// checksum.</summary>
    World World { get; }

    /// <summary>How the stage ended, or null while it goes on.</summary>
    string? Result { get; }

    /// <summary>Why the stage can't go on, or null.</summary>
    string? Failure => null;

    /// <summary>Adds figures of the stage to the line that a headless run prints at its end.</summary>
    void AddFigures(Dictionary<string, object> figures) { }
}
