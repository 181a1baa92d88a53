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

/// <summary>What a stage gets from the program: the same with a window and without.</summary>
/// <param name="Journey">The script that plays, to which a stage may add commands; null where a person does.</param>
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
    /// <summary>The log files of the run, where it writes any.</summary>
    public Pexa.Platform.LogsProvider? Logs { get; init; }

    public Proofreading? Proofreading { get; init; }

    /// <summary>Is told how much of the start is done, from 0 to 1, while a session is built. Null where nobody waits for it.</summary>
    public Action<float>? Progress { get; init; }

    /// <summary>False where nobody looks: worlds leave out what only serves the picture.</summary>
    public bool HasScreen => Options.HasScreen;

    /// <summary>Somebody sits here, so the picture must never stop. Everywhere else each run must come out the same.</summary>
    public bool IsLive => Options.IsLive;

    public required IGameWindow Window { get; init; }

    /// <summary>Lets a session's video settings act. What the command line says of the drawing holds over them.</summary>
    public void BindPicture(Container session)
    {
        session.Given(Window).As<IGameWindow>();
        if (!Options.HasRender)
            session.Given(Options.Render);
    }
}

/// <summary>One thing that the program can run: a match, the menus, a gallery. It adds its worlds and steps to the host and
/// takes them out again when it is disposed.</summary>
interface IStage : IDisposable
{
    /// <summary>The world whose ticks are measured, whose systems are listed and whose final state counts.</summary>
    World World { get; }

    /// <summary>How it ended, or null while it goes on.</summary>
    string? Result { get; }

    /// <summary>Why it can't go on, or null.</summary>
    string? Failure => null;

    /// <summary>What it has to tell in the line that a headless run ends with.</summary>
    void AddFigures(Dictionary<string, object> figures) { }
}
