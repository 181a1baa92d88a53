/*
 * Runs one match on a stage of its own inside a menu scene. The constructor builds the stage,
 * Initialize injects scene services into it and starts reading the content, and Tick waits for
 * that read and then starts the client. The stage also runs while the content is loading. Dispose
 * clears the stage and hands the controls back to the menus.
 */
using Engine.Audio;
using Engine.Cameras;
using Engine.Entities;
using Engine.UI;
using Kestro.Localization;
using Pexa.Client;
using Pexa.Client.Bootstrap;
using Pexa.Client.Input;
using Pexa.Client.UI;
using Pexa.Client.UI.BattleUI;
using Pexa.Common.Match;
using Pexa.Local;

namespace Pexa.Meta.Installers;

/// <summary>Changes how matches of the session are set up.</summary>
public interface IMatchSetup
{
    ClientServices Adjust(ClientServices services) => services;

    /// <summary>Is called before the first frame of each match's world.</summary>
    void Prepare(World world) { }
}

/// <summary>Runs the match that <see cref="ClientEntryPoint.LaunchOptions"/> describe, until its scene ends. The match
/// has a stage of its own, so that no objects of its systems are left in the menus.</summary>
public sealed class MatchClientHost : IInitializable, ITickable, IDisposable
{
    readonly Container _scene;
    readonly PexaInputControls _controls;
    readonly IMatchSetup[] _setups;
    readonly GameHost _host;
    /// <summary>
    /// Null until Initialize starts the read, and null again once Tick has taken it, so that one
    /// read starts one client.
    /// </summary>
    Task<MatchContent>? _content;

    public MatchClientHost(
        Container scene,
        UserInterface ui,
        PexaInputControls controls,
        IMatchSetup[] setups,
        GameHost host
    )
    {
        _scene = scene;
        _controls = controls;
        _setups = setups;
        _host = host;
        Stage = new SceneStage(ui.Picture);
        controls.AllowsFlying = _scene.Get<SessionOptions>().IsTester;
        CoreMatchScene.Build(Stage, controls);
    }

    public SceneStage Stage { get; }

    public void Initialize()
    {
        _scene.Inject(Stage.Find<NickNameViewProvider>()!);
        _scene.Inject(Stage.Find<WorldTextSource>()!);
        _scene.Inject(Stage.Find<CrashlyticsCustomKeysUpdateReceiver>()!);
        _content = _scene.Get<MatchContentSource>().Read();
    }

    public void Tick()
    {
        if (_content is { IsCompleted: true } read)
        {
            // Cleared before the result is taken: a failed read then throws in one tick, not again
            // in each later one.
            _content = null;
            StartClient(read.GetAwaiter().GetResult());
        }
        _host.Run(Stage, _host.Time);
    }

    public void Dispose()
    {
        // Must be read before Clear, since the camera belongs to the stage. A SinceSteered of 59
        // gives true, 60 gives false.
        _controls.TurnsView = Stage.Find<OrbitCamera>()!.SinceSteered < 60;
        Stage.Clear();
        _controls.Disable();
        _controls.UI.Enable();
        _controls.Debug.Enable();
    }

    void StartClient(MatchContent content)
    {
        content.Skins.Prepare();
        var services = LocalMatch.Services(content) with
        {
            IsShown = true,
            Sound = _scene.Get<SoundMixer>(),
            Prepare = Prepare,
        };
        // Each setup gets the services that the one before it returned. One that replaces the
        // Prepare delegate must call the old delegate too, or the setups' own Prepare methods
        // don't run.
        foreach (var setup in _setups)
            services = setup.Adjust(services);

        // Launch options that are null also match, so only SinglePlayer set to true keeps the
        // panel from a tester.
        if (_scene.Get<SessionOptions>().IsTester && ClientEntryPoint.LaunchOptions is not { SinglePlayer: true })
            AddDiagnostics();

        var client = Stage.Create("Client");
        if (_scene.TryGet<ICoreGameSettings>() is { } settings)
            client.Add<GameSettingsBootstrap>().SetDependency(settings);
        client.Add<ClientEntryPoint>().SetDependency(services);
    }

    void AddDiagnostics()
    {
        var panel = CoreMatchScene.AddDiagnostics(Stage, _scene.Get<ViewLibrary>());
        _scene
            .Get<ICoreUIStateProvider>()
            .ShowDebugCanvases.Subscribe(isShown => panel.Enabled = isShown)
            .EndWith(panel);
    }

    void Prepare(World world)
    {
        foreach (var setup in _setups)
            setup.Prepare(world);
    }
}
