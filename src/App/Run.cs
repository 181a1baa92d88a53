using Engine.Audio;
using Engine.Content;
using Engine.Hosting;
using Engine.Input;
using Engine.Rendering;

namespace Pexa.App;

/// <summary>What every run needs, with a window or without: the host, the input, and the stage that the options name.</summary>
sealed class Run : IDisposable
{
    readonly InputScript? script;

    public Run(Options options)
    {
        Options = options;
        var content = ContentFolder.Find(options.Content);
        if (!options.Headless)
            SessionLogs.Start(Host, content);
        if (options.Input != null)
            script = File.Exists(options.Input)
                ? InputScript.Parse(File.ReadAllText(options.Input), options.Input)
                : throw new ContentException($"There is no input file {options.Input}.");
        if (!options.Headless)
            Sound.Load(content);
        Tools = new StageTools(Host, content, Input, Picture, Sound, options);
        Stage = Stages.Start(Tools);
        if (options.Link != null)
            Host.App.OpenLink(options.Link);
    }

    public Options Options { get; }
    public GameHost Host { get; } = new();
    public InputDevices Input { get; } = new();
    public RenderScene Picture { get; } = new();
    public SoundMixer Sound { get; } = new();
    public StageTools Tools { get; }
    public IStage Stage { get; }

    public bool IsOver => Host.App.WantsToQuit || Stage.Result != null || Options.For <= Host.Time.UnscaledElapsed;

    /// <summary>One frame. With a script, real keys and mouse have no say.</summary>
    public void Frame(float delta, Action<InputDevices>? read = null, Action? draw = null)
    {
        Input.NextFrame();
        if (script == null)
            read?.Invoke(Input);
        else
            script.Advance(Input, Host.Time.UnscaledElapsed + delta);
        Input.Announce();
        Host.RunFrame(delta, draw);
        if (Stage.Failure is { } failure)
            throw new InvalidOperationException($"The match can't go on. {failure}");
    }

    public void Dispose()
    {
        Stage.Dispose();
        Host.Dispose();
    }
}
