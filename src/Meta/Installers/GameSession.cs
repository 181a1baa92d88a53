using System.Reactive.Disposables;
using Engine.Audio;
using Engine.UI;
using Kestro.DevConsole;

namespace Pexa.Meta.Installers;

/// <summary>Runs the game from its start to its end. It consists of the session's container and the scenes below it. A
/// restart disposes both at the end of the frame and builds them again. It must be added to the host before the user
/// interface.</summary>
public sealed class GameSession : IFrameStep, IGameRestarterBehaviour, IDisposable
{
    /// <summary>The part of a start that goes into the installers.</summary>
    const float InstallingShare = 0.4f;

    readonly Container _program = new("Program");
    readonly UserInterface _ui;
    readonly Action<Container>? _bind;
    readonly Action<Container> _begin;
    readonly Action<float>? _progress;
    readonly ScreenUtils _screen = new();
    readonly ConsoleLog? _consoleLog;
    GameRestarterBehaviour _behaviour = new();
    IDisposable[] _parts = [];
    Action? _disposeSession;

    /// <param name="bind">Adds bindings to the container of each session, before its installers run.</param>
    /// <param name="begin">Replaces the loading of the first scene at the start of each session.</param>
    /// <param name="progress">Is called again and again during a start with the completed share, from 0 to 1.</param>
    public GameSession(
        UserInterface ui,
        SoundMixer sound,
        SessionOptions options,
        Action<Container>? bind = null,
        Action<Container>? begin = null,
        Action<float>? progress = null
    )
    {
        AppCultureHelper.EnsureInvariantCulture();
        _ui = ui;
        _bind = bind;
        _begin = begin ?? LoadFirstScene;
        _progress = progress;

        // These services outlast restarts. A session may replace them by others.
        var errors = new PexaErrorConverter();
        _program.Given(GameHost.Current!);
        _program.Given(ui);
        _program.Given(ui.Content);
        var views = new ViewLibrary(ui, MenuServicesInstaller.ViewAssemblies);
        _program.Given(views);
        _program.Given(sound);
        _program.Given(options);
        ReadAhead(options, views, "loading/Preloader");
        _program.Given<IScreenUtils>(_screen);
        _program.Given<IErrorConverter>(errors);
        _program.Given<IGameRestarterBehaviour>(this);
        _program.Given<IGameRestarter>(new GameRestarter(this, () => _parts, StartAgain, errors));
        _program.Single<LogCrashReporter>();
        _program.Single<SentryKeySetter>();
        _program.Single<ActivityBannerPosition>().AsSelf();
        _program.Single<TypedName>().AsSelf();
        if (options.IsTester)
            _program.Given(_consoleLog = new ConsoleLog());
    }

    /// <summary>The container of the session. It is null before the start, and for one frame during a
    /// restart.</summary>
    public Container? Services { get; private set; }

    /// <summary>The error with which a restart has failed; null if none has.</summary>
    public Exception? Failure { get; private set; }

    public void Start()
    {
        var root = _ui.Stage.Create("GameContext");
        var services = new Container("Session", _program);
        var scenes = new SceneCollection(_ui.Stage, address => services.Get<TemplateSource>()(services, address));
        _behaviour = new GameRestarterBehaviour();
        _parts = [Disposable.Create(root.Destroy), services, scenes, Disposable.Create(() => Services = null)];
        services.Given(root);
        services.Given(scenes).AsSelf();
        _bind?.Invoke(services);
        services.Install<MenuServicesInstaller>();
        services.InstallAll(Contexts.Session, share => _progress?.Invoke(share * InstallingShare));
        Log.Info("[PexaGameInstaller] InstallBindings finished");
        Services = services.Start(share => _progress?.Invoke(InstallingShare + share * (1 - InstallingShare)));
        _begin(services);
        ReadAhead(services.Get<SessionOptions>(), _ui.Views!, LobbyHeadStart.Views);
    }

    /// <summary>Has the pictures of views read before a player waits for them. Scripts wait for nothing, and most of them
    /// never show the pictures, so theirs are read when they are first drawn.</summary>
    static void ReadAhead(SessionOptions options, ViewLibrary views, params string[] names)
    {
        if (options.IsLive)
            views.ReadAhead(names);
    }

    public void Frame(in FrameTime time)
    {
        _screen.Frame(time);
        Services?.Frame(time);
        var disposeSession = _disposeSession;
        _disposeSession = null;
        disposeSession?.Invoke();
    }

    public void Dispose()
    {
        foreach (var part in _parts.Reverse())
            part.Dispose();
        _program.Dispose();
        _consoleLog?.Dispose();
    }

    void IGameRestarterBehaviour.SetBeforeRestartAction(Action<Action>? action) =>
        _behaviour.SetBeforeRestartAction(action);

    /// <summary>Postpones the restart to the end of the frame, because the caller is still running and uses the
    /// session.</summary>
    void IGameRestarterBehaviour.DoBeforeRestart(Action onComplete)
    {
        if (Services != null)
            _behaviour.DoBeforeRestart(() => _disposeSession = onComplete);
    }

    void StartAgain()
    {
        try
        {
            Start();
        }
        catch (Exception error) when (!GameHost.IsStrict)
        {
            Log.Exception(error);
            Failure = error;
        }
    }

    public static void LoadFirstScene(Container services) =>
        services.Get<ISceneLoader<EnterPointSceneLoader.Data>>().Load(new());
}
