/*
 * Turns the buttons and fields of the test screen into launches: a single game, a local server
 * with client, a relay host or guest, a dedicated server, or a queue search. Presses go through
 * Bind, which ignores them during a launch and shows unreadable input as a message. Handlers read
 * their fields, hand the player's info to the launcher and then start. SetDependency has to run
 * before OnStart. _isLaunching is shared by all the paths, and Await clears it when a server start
 * comes to nothing.
 */
using System.Net;
using Pexa.Client.Bootstrap;
using Pexa.Common.Configs;
using Pexa.Common.Enums;
using Pexa.Matchmaking;

namespace Pexa.Meta.Presenters.Launcher;

/// <summary>
/// The screen on which testers start matches without the lobby. If a field can't be read, nothing is started, and the
/// line at the bottom says what the field accepts.
/// </summary>
public sealed class MatchmakerBootstrap : UIElementBase
{
    /// <summary>
    /// Smallest team in Coop. Lower entries are raised to it without a message.
    /// </summary>
    const byte MinTeamSize = 2;

    ClientGameLauncher _clientGameLauncher = null!;
    QueueSearch _search = null!;
    IPlayerIdProvider _playerIdProvider = null!;
    IPreloaderProvider _preloader = null!;
    ISceneLoader<MetaSceneLoader.Data> _metaScene = null!;
    /// <summary>
    /// Set when a launch or the return to the lobby begins. Bind drops presses while it is true,
    /// which prevents a second start on top of the first.
    /// </summary>
    bool _isLaunching;

    public RelayTransportManager RelayTransportManager { get; set; } = null!;
    public PlayerInfoProvider PlayerInfoProvider { get; set; } = null!;
    public SceneObject MainMenuPanel { get; set; } = null!;
    public SceneObject DedicatedPanel { get; set; } = null!;
    public SceneObject Searching { get; set; } = null!;
    public InputField ServerIpInput { get; set; } = null!;
    public InputField ServerPortInput { get; set; } = null!;
    public InputField RoomNumberInput { get; set; } = null!;
    public InputField QueueNameInput { get; set; } = null!;
    public InputField TeamSizeInput { get; set; } = null!;
    public Picker PlayerModeDropdown { get; set; } = null!;
    public LabelControl Status { get; set; } = null!;
    public Button Back { get; set; } = null!;
    public Button Single { get; set; } = null!;
    public Button Local { get; set; } = null!;
    public Button Dedicated { get; set; } = null!;
    public Button Connect { get; set; } = null!;
    public Button Host { get; set; } = null!;
    public Button JoinHost { get; set; } = null!;
    public Button Hosting { get; set; } = null!;

    /// <summary>Address that is used while its field is empty.</summary>
    public string DefaultServerAddress { get; set; } = "";

    public void SetDependency(
        ClientGameLauncher clientGameLauncher,
        QueueSearch search,
        IPlayerIdProvider playerIdProvider,
        IPreloaderProvider preloader,
        ISceneLoader<MetaSceneLoader.Data> metaScene
    )
    {
        _clientGameLauncher = clientGameLauncher;
        _search = search;
        _playerIdProvider = playerIdProvider;
        _preloader = preloader;
        _metaScene = metaScene;
    }

    protected override void OnStart()
    {
        Log.Info("Reset driver");
        // Await takes options that are set as the sign of a launch under way, so those of an
        // earlier game must not remain.
        ClientEntryPoint.LaunchOptions = null;
        TeamSizeInput.Content = TextContent.Digits;
        // GetGameModeOptions parses the chosen text back into the enum, so the options have to be
        // the exact names.
        PlayerModeDropdown.SetOptions(Enum.GetNames<PlayerMode>());

        Bind(Back, OnMainMenuBack);
        Bind(Dedicated, OnDedicatedPressed);
        Bind(Single, OnCreateSingleGamePressed);
        Bind(Local, OnCreateLocalServerAndClientGamePressed);
        Bind(Host, OnCreateHostGamePressed);
        Bind(JoinHost, OnJoinHostGamePressed);
        Bind(Connect, OnJoinToDedicatedPressed);
        Bind(Hosting, OnHostingPressed);
        _search.IsRunning.Subscribe(ShowSearch).EndWith(this);
        // Search and relay share one status line, and the latest message replaces the one before.
        _search.News.Merge(RelayTransportManager.News).Subscribe(ShowStatus).EndWith(this);
        // Hosting and joining hide the main panel before it is known whether they succeed, so a
        // failure has to bring it back.
        RelayTransportManager.Failed.Subscribe(_ => MainMenuPanel.Active = true).EndWith(this);
        _preloader.Hide();
    }

    /// <summary>
    /// Clears the old message and runs the handler. A FormatException carries a localisation key as
    /// its message, which is shown as the status. Only what is thrown during the press itself is
    /// caught, so work that continues later needs its own handling.
    /// </summary>
    void Bind(Button button, Action pressed) =>
        button
            .Clicked.Where(_ => !_isLaunching)
            .Subscribe(_ =>
            {
                ShowStatus(LabelModel.Default);
                try
                {
                    pressed();
                }
                catch (FormatException wrong)
                {
                    ShowStatus(LabelModel.Alias(wrong.Message));
                }
            })
            .EndWith(this);

    void ShowStatus(ILabelModel text) => Status.SetBinding(text);

    void ShowSearch(bool isRunning)
    {
        QueueNameInput.Object.Active = !isRunning;
        Searching.Active = isRunning;
        Hosting
            .Object.Find<LabelControl>()!
            .SetBinding(LabelModel.Alias(isRunning ? "launcher_cancel_search" : "launcher_search"));
        // No other match can be started during a search. Hosting is not in this list, because the
        // same button then cancels the search.
        foreach (var other in (Button[])[Single, Local, Dedicated, Host, JoinHost])
            other.Interactable = !isRunning;
    }

    /// <summary>Returns to the main panel, or from there to the lobby.</summary>
    void OnMainMenuBack()
    {
        // On the main panel, Back leaves for the lobby. On any other view it stops the relay and
        // returns to the main panel.
        if (MainMenuPanel.Active)
        {
            _isLaunching = true;
            _preloader.ShowBasicPreloader();
            _metaScene.Load(new());
            return;
        }

        RelayTransportManager.Stop();
        DedicatedPanel.Active = false;
        MainMenuPanel.Active = true;
    }

    void OnDedicatedPressed()
    {
        MainMenuPanel.Active = false;
        DedicatedPanel.Active = true;
    }

    void OnCreateSingleGamePressed()
    {
        UpdatePlayerInfo();
        _isLaunching = true;
        _clientGameLauncher.StartSingleGame(PlayerInfoProvider.GetSelectedLevel());
        MainMenuPanel.Active = false;
    }

    void OnCreateLocalServerAndClientGamePressed()
    {
        // Read first, since it throws on a wrong team size, and then neither the player's info nor
        // the launcher has been touched.
        var options = GetGameModeOptions();
        UpdatePlayerInfo();
        Await(_clientGameLauncher.StartLocalClientServerGame(PlayerInfoProvider.GetSelectedLevel(), options)).Forget();
    }

    void OnCreateHostGamePressed()
    {
        MainMenuPanel.Active = false;
        // The relay calls LaunchRelayHostGame with the join code. The game options are read only
        // then, not at the press.
        RelayTransportManager.StartHostGame(LaunchRelayHostGame).Forget();
    }

    void OnJoinHostGamePressed()
    {
        MainMenuPanel.Active = false;
        RelayTransportManager.JoinHostGame(PlayerInfoProvider.GetPlayerInfo, LoadClientGame);
    }

    void OnJoinToDedicatedPressed()
    {
        // Spaces alone count as empty, so they lead to the default address too.
        var address = ServerIpInput.Text.Trim() is { Length: > 0 } typed ? typed : DefaultServerAddress;
        // Accepts numeric addresses only: a host name is refused, as no lookup takes place. The
        // default address goes through the same check.
        if (!IPAddress.TryParse(address, out _))
            throw new FormatException("launcher_wrong_address");
        LoadClientGame(address, GetDedicatedServerPort());
    }

    void OnHostingPressed()
    {
        // One button does both: it cancels a running search, and otherwise starts one with the
        // trimmed queue name.
        Log.Info($"OnHostingPressed: isMatchmaking={_search.IsRunning.Value}");
        (
            _search.IsRunning.Value ? _search.Cancel() : _search.DoHostingMatchmaking(QueueNameInput.Text.Trim())
        ).Forget();
    }

    async Task LaunchRelayHostGame(string joinCode, IWaitingGuests guests)
    {
        // Runs as a callback after the press is over, outside the try in Bind, so wrong input has
        // to be caught here.
        try
        {
            var options = GetGameModeOptions();
            UpdatePlayerInfo();
            await Await(
                _clientGameLauncher.StartRelayHostGame(PlayerInfoProvider.GetSelectedLevel(), joinCode, options, guests)
            );
        }
        catch (FormatException wrong)
        {
            ShowStatus(LabelModel.Alias(wrong.Message));
        }
    }

    /// <summary>Waits while a server starts. The buttons do nothing meanwhile.</summary>
    async Task Await(Task launch)
    {
        _isLaunching = true;
        ShowStatus(LabelModel.Alias("launcher_starting"));
        try
        {
            // An IOException from the start is logged and shown. Other exceptions go on to the
            // caller, but the finally block runs for them as well.
            await launch;
        }
        catch (IOException error)
        {
            Log.Error(error.Message);
            ShowStatus(LabelModel.Literal(error.Message));
        }
        finally
        {
            // The buttons stay blocked if launch options are set, and work again if the start left
            // none.
            _isLaunching = ClientEntryPoint.LaunchOptions != null;
        }
    }

    void LoadClientGame(string ip, ushort port)
    {
        Log.Info($"LoadClientGame: remoteEndpoint={ip}:{port}");
        UpdatePlayerInfo();
        _isLaunching = true;
        _clientGameLauncher.RequestConnection(
            ip,
            port,
            new MatchmakerTicket { PlayerId = _playerIdProvider.PlayerId, TicketSecret = "" }
        );
    }

    /// <summary>
    /// Called before each start, so that the launcher has what is entered at that moment.
    /// </summary>
    void UpdatePlayerInfo() => _clientGameLauncher.SetPlayerInfo(PlayerInfoProvider.GetPlayerInfo());

    GameModeOptions GetGameModeOptions()
    {
        // Parse is case-sensitive and throws an ArgumentException for an unknown name, which Bind
        // doesn't catch. Translating the options of the dropdown would break this.
        var mode = Enum.Parse<PlayerMode>(PlayerModeDropdown.Text);
        // The size field is read only for Coop: "1" becomes 2, "4" stays 4, and an empty field or
        // "300", too large for a byte, is refused. Every other mode has teams of one, whatever the
        // field holds.
        var size =
            mode == PlayerMode.Coop
                ? Math.Max(Parse<byte>(TeamSizeInput, "launcher_wrong_team_size"), MinTeamSize)
                : (byte)1;
        return new GameModeOptions { PlayerMode = mode, TeamSize = size };
    }

    /// <summary>
    /// A typed port wins over a room number, and with both fields empty the port of room 0 is used.
    /// A room of 7 gives GetRoomPort(7), while a port of 70000 doesn't fit a ushort and is refused.
    /// </summary>
    ushort GetDedicatedServerPort() =>
        ServerPortInput.Text != "" ? Parse<ushort>(ServerPortInput, "launcher_wrong_port")
        : RoomNumberInput.Text != "" ? RoomToPort.GetRoomPort(Parse<ushort>(RoomNumberInput, "launcher_wrong_port"))
        : RoomToPort.GetRoomPort(0);

    /// <param name="complaint">Localisation key of the message that is shown if the text is no such number.</param>
    static T Parse<T>(InputField field, string complaint)
        where T : struct, INumber<T> =>
        T.TryParse(field.Text, NumberStyles.None, CultureInfo.InvariantCulture, out var number)
            ? number
            : throw new FormatException(complaint);
}
