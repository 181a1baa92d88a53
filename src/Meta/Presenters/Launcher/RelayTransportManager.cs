using Engine.Netcode;
using Pexa.Matchmaking;
using Pexa.Matchmaking.Hosted;
using Pexa.Meta.Configs;
using Pexa.Meta.Configs.Settings;

namespace Pexa.Meta.Presenters.Launcher;

/// <summary>
/// Lets one game host a match, and others join it with a code. The guests wait in the host's room until the match is
/// started.
/// </summary>
public sealed partial class RelayTransportManager : UIElementBase
{
    readonly ReactiveEvent<ILabelModel> _news = new();
    readonly ReactiveEvent<Unit> _failed = new();
    IRelayService _relay = null!;
    IHostedAuthenticationService _authentication = null!;
    IAppSettings<EnvironmentSettings> _environmentSettings = null!;
    IPlayerIdProvider _player = null!;
    INetwork _network = null!;
    UserInterface _ui = null!;

    /// <summary>
    /// Number of the current session. It grows with each stop, so that answers to an earlier session can be ignored.
    /// </summary>
    int _session;

    public SceneObject HostPanel { get; set; } = null!;
    public SceneObject PlayerPanel { get; set; } = null!;

    /// <summary>Messages for the tester.</summary>
    public IObservable<ILabelModel> News => _news;

    /// <summary>Raised when hosting has failed. No panel is shown then.</summary>
    public IObservable<Unit> Failed => _failed;

    public void SetDependencies(
        IRelayService relay,
        IHostedAuthenticationService authentication,
        IAppSettings<EnvironmentSettings> environmentSettings,
        IPlayerIdProvider player,
        INetwork network,
        UserInterface ui
    )
    {
        _relay = relay;
        _authentication = authentication;
        _environmentSettings = environmentSettings;
        _player = player;
        _network = network;
        _ui = ui;
    }

    /// <summary>Stops hosting or waiting for a host, and hides the panel.</summary>
    public void Stop()
    {
        CloseDrivers();
        HostPanel.Active = PlayerPanel.Active = false;
    }

    protected override void OnStart()
    {
        StartMatch.Clicked.Subscribe(_ => LaunchHostGame().Forget()).EndWith(this);
        DisconnectPlayers.Clicked.Subscribe(_ => OnDisconnectPlayers()).EndWith(this);
        RegionsDropdown.Changed.Subscribe(_ => OpenRoom().Forget()).EndWith(this);
        Join.Clicked.Merge(JoinCodeInput.Submitted.AsSignal()).Subscribe(_ => OnJoin().Forget()).EndWith(this);
        Disconnect.Clicked.Subscribe(_ => OnDisconnect()).EndWith(this);
    }

    protected override void OnFrame(in FrameTime time)
    {
        if (_host != null)
            UpdateHost(_host);
        if (_guest != null)
            UpdatePlayer(_guest);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        CloseDrivers();
    }

    void CloseDrivers()
    {
        _session++;
        CloseRoom();
        _guest?.Dispose();
        _guest = null;
    }

    async Task InitServices()
    {
        if (!_authentication.IsInitialized)
            await _authentication.Initialize(_environmentSettings.Settings.EnvironmentName, null);

        Log.Info("SignOut");
        _authentication.SignOut();
        Log.Info("Sign in..");
        await _authentication.SignInAnonymously();
        Log.Info($"Signed in. Player ID: {_authentication.PlayerId}");
    }

    void Report(RelayServiceException error)
    {
        Log.Error($"{error.Message}\n{error.StackTrace}");
        _news.Raise(LabelModel.Literal(error.Message));
    }

    static void Show(LabelControl label, string text) => label.SetBinding(LabelModel.Literal(text));
}
