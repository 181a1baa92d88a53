using System.Diagnostics;
using System.Net.Sockets;
using System.Numerics;
using Engine.Audio;
using Engine.Content;
using Engine.Desktop;
using Engine.Hosting;
using Engine.Input;
using Engine.Rendering;
using Engine.UI.Journeys;
using JsTools;
using Pexa.Platform;
using Pexa.Servers;

namespace Pexa.App;

/// <summary>One run of the program, with a window or without: the host, the input, and the stage that the options
/// name.</summary>
sealed class Run : IDisposable
{
    readonly Proofreading? _proofreading;
    readonly IDisposable _endSignals;
    readonly SoundRecording? _recording;
    volatile bool _isToldToEnd;

    /// <param name="progress">Receives the part of the start that is done, from 0 to 1.</param>
    public Run(Options options, Window? window = null, Action<float>? progress = null)
    {
        Options = options;
        // Whoever plays hears another beginning of the same tune each time.
        Sound = new SoundMixer(options.IsUnattended ? (int)options.Seed : Environment.TickCount);
        _endSignals = EndSignals.Listen(() => _isToldToEnd = true);
        Log.Quiet = !options.Verbose;
        var content = ContentFolder.Find(options.Content);
        Host.App.PauseChanged += isPaused => Sound.Paused = isPaused;
        var logs = options.HasScreen ? SessionLogs.Start(Host, content) : null;
        if (options.HasScreen)
            Sound.Load(content);
        Picture.Screen = new Vector2(options.Size.width, options.Size.height);
        Device.Screen = options.Size;
        window?.Fit(Picture);
        if (options.Proofread)
            _proofreading = new Proofreading(Picture);
        if (options.Input != null)
            Journey = NewJourney(options);
        Tools = new StageTools(Host, content, Input, Picture, Sound, options, Journey)
        {
            Logs = logs,
            Progress = progress,
            Proofreading = _proofreading,
            Window = (IGameWindow?)window ?? new UnseenWindow(Picture, options.Size),
        };
        if (options.Record != null)
            _recording = new SoundRecording(Sound, options.Record);
        Stage = StartStage();
        if (options.Link != null)
            Host.App.OpenLink(options.Link);
    }

    public Options Options { get; }
    public GameHost Host { get; } = new();
    public InputDevices Input { get; } = new();
    public RenderScene Picture { get; } = new();
    public SoundMixer Sound { get; }
    public StageTools Tools { get; }
    public IStage Stage { get; private set; }
    public Journey? Journey { get; }

    /// <summary>Exit code of the process, unless an exception ends it.</summary>
    public int ExitCode => Stage is TroubleStage && Journey == null ? 1 : 0;

    /// <summary>Files in which the journey wants the coming frame saved.</summary>
    public Queue<string> WantedShots { get; } = [];

    public bool IsOver =>
        _isToldToEnd
        || (Host.App.WantsToQuit && Journey is not { TakesOverQuitting: true })
        || Stage.Result != null
        || Journey is { IsDone: true }
        || Options.For <= Host.Time.UnscaledElapsed;

    /// <summary>Runs one frame.</summary>
    /// <param name="read">Reads the devices that no script writes.</param>
    public void Frame(float delta, Action<InputDevices>? read = null, Action? draw = null)
    {
        Input.NextFrame();
        Journey?.Advance(Host.Time.UnscaledElapsed + delta);
        read?.Invoke(Input);
        Input.Announce();
        Host.RunFrame(delta, draw);
        _recording?.Frame(Host.Time);
        if (Stage is MenusStage { Trouble: { } trouble } && IsForPlayers(trouble))
        {
            Stage.Dispose();
            Stage = new TroubleStage(Tools, trouble);
        }
        else if (Stage is TroubleStage { IsToTryAgain: true })
        {
            Stage.Dispose();
            Stage = StartStage();
        }
        else if (Stage.Failure is { } failure)
            throw new InvalidOperationException($"The game can't go on. {failure}");
    }

    /// <summary>Call this after each frame of a run in even steps. It waits where game time would otherwise run away
    /// from servers and worker threads.</summary>
    public void KeepPace(long frameStarted, float delta)
    {
        var mustWait = Host.HasOutsideWork || Journey is { IsOverdue: true };
        var left = TimeSpan.FromSeconds(delta) - Stopwatch.GetElapsedTime(frameStarted);
        if (mustWait && left > TimeSpan.Zero)
            Host.WaitForOutsideWork(left);
    }

    /// <summary>Fails if the game has ended before its journey was done, or if the proofreading has found
    /// faults.</summary>
    public void CheckJourney()
    {
        if (Journey is { HasSteps: true, Remaining: { } line })
            throw line.Error("The game ended before this was done.");
        if (_proofreading is { HasFoundFaults: true })
            throw new ContentException("Some texts can't be read well.");
    }

    IStage StartStage()
    {
        try
        {
            if (Options.Menus)
                SaveSpace.Require();
            return Stages.Start(Tools);
        }
        catch (Exception error) when (Options.Menus && IsForPlayers(error))
        {
            Log.Error(error.Message);
            return new TroubleStage(Tools, error);
        }
    }

    /// <summary>Returns whether an error is shown in the window. These are troubles of the machine that players can
    /// mend, and they may have no terminal. The rules fail where the machine is too busy to read them.</summary>
    bool IsForPlayers(Exception error) =>
        (!Options.Headless || Journey != null)
        && error is (IOException or UnauthorizedAccessException or SocketException or JsScriptExecutionException);

    Journey NewJourney(Options options)
    {
        var journey = new Journey(JourneyRuns.LinesOf(options), Input, Picture);
        if (_proofreading == null)
            journey.Add("shot", line => Save(line[0]));
        else
            journey.Add("shot", line => _proofreading.Read(line[0], Save));
        journey.Add("excuse", line => ExpectedExceptions.Add(line[0]));
        journey.Add("away", line => BeAway(journey, line));
        journey.Add("kill", _ => Process.GetCurrentProcess().Kill());
        journey.Add("terminate", _ => Terminate());
        journey.Add(Journey.EndsVerb, _ => Host.App.WantsToQuit);
        var measurements = new Measurements(Host);
        journey.Add("measure", line => measurements.PrintTime(line[0]));
        journey.Add("weigh", line => Measurements.PrintMemory(line[0]));
        return journey;

        void Save(string name)
        {
            if (!options.Headless)
                WantedShots.Enqueue(Path.Combine(options.ShotFolder, name));
        }
    }

    /// <summary>Asks this process to end, as the system does when the player logs out.</summary>
    void Terminate()
    {
        Process.Start("kill", $"-TERM {Environment.ProcessId}").WaitForExit();
        while (!_isToldToEnd)
            Thread.Sleep(1);
    }

    /// <summary>Behaves as if the window were minimised for some seconds.</summary>
    IEnumerable<JourneyStep> BeAway(Journey journey, JourneyLine line)
    {
        Host.App.Focused = false;
        Host.App.Paused = true;
        foreach (var frame in journey.Play($"pause {line[0]}"))
            yield return frame;
        Host.App.Paused = false;
        Host.App.Focused = true;
    }

    public void Dispose()
    {
        Stage.Dispose();
        Host.Dispose();
        _recording?.Dispose();
        _endSignals.Dispose();
    }
}
