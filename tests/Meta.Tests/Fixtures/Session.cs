using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Numerics;
using System.Reactive.Linq;
using Engine.Audio;
using Engine.Content;
using Engine.Hosting;
using Engine.Injection;
using Engine.Input;
using Engine.Rendering;
using Engine.UI;
using Google.Protobuf;
using Kestro.Mediator;
using Kestro.Networking;
using Pexa.Meta.Configs;
using Pexa.Meta.Installers;
using Pexa.Meta.Network;
using Pexa.Meta.Platform.Accounts;
using Pexa.Meta.Platform.Common;
using Pexa.Meta.State;
using Pexa.Servers;

namespace Pexa.Meta.Tests;

/// <summary>The real session with real servers, on ports and in a data folder of its own. It starts logged in as a new
/// player who may cheat. Create it in the test itself, with <c>using</c>, because it belongs to that thread.</summary>
sealed class Session : IDisposable
{
    const float Step = 1f / 60;
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(60);

    readonly TestDataFolder _folder = new();
    readonly MetaOptions _serverOptions;
    readonly Action<Container>? _bind;
    readonly ContentFolder _content;
    readonly bool _withScenes;
    readonly int _port;
    LocalServers? _servers;
    GameSession? _game;

    /// <param name="bind">Adds bindings to the session's container; a <see cref="Binding.Preferred"/> one replaces the
    /// game's own.</param>
    /// <param name="withScenes">If true, the game starts at its loading screen, and the test does the rest.</param>
    /// <param name="connect">If false, nothing runs until <see cref="Start"/>.</param>
    /// <param name="asGuest">If false, the start waits at the sign-in window.</param>
    /// <param name="asksForConsent">If false, the player has already refused personal ads.</param>
    public Session(
        Action<Container>? bind = null,
        bool withScenes = false,
        bool connect = true,
        ContentFolder? content = null,
        bool asGuest = true,
        bool asksForConsent = false
    )
    {
        Log.Quiet = true;
        _bind = bind;
        _withScenes = withScenes;
        _content = content ?? ContentFolder.Find();
        _serverOptions = new() { IsTester = true, ReadScript = ReadScript };
        _port = SteadyPort();
        StartServers();
        if (asGuest)
        {
            var storage = new NonRemovableStorage();
            storage.Add(QuorlIdGameService.GUEST_LOGIN_KEY, true);
            storage.Save();
        }
        if (!asksForConsent)
            SafeFile.Write(Path.Combine(DataFolder.Require("outside"), "consent.json"), "false");
        if (connect)
            Start();
    }

    /// <summary>Whether the game offers cheats, from its next start on. The servers obey them in any case.</summary>
    public bool IsTester { get; init; } = true;

    public GameHost Host { get; private set; } = null!;
    public UserInterface UI { get; private set; } = null!;
    public InputDevices Devices { get; } = new();
    public LocalServers Servers => _servers ?? throw new InvalidOperationException("The servers are stopped.");
    public Container Services => _game?.Services ?? throw new InvalidOperationException("No session runs.");
    public IMediator Mediator => Get<IMediator>();
    public Player Player => Get<PlayerState>().State;
    public bool IsOnline => _game?.Services?.Get<INetworkConnectionState>().IsNetworkEstablished() == true;

    /// <summary>The player as the server has them, once all changes under way have arrived.</summary>
    public pexaDTO.Player ServerPlayer
    {
        get
        {
            Settle();
            return Servers.Meta.FindPlayer(Player.PlayerId)!;
        }
    }

    public T Get<T>() => Services.Get<T>();

    /// <summary>Dispatches a query, or a command that answers at once.</summary>
    public T Ask<T>(IRequest<T> request) => Mediator.Dispatch(request);

    /// <summary>Runs a request to its end, and returns its values: none for a command that the server has refused. If
    /// the request fails, its error is thrown.</summary>
    public List<T> Run<T>(IRequest<IObservable<T>> request) =>
        Await(request is IQueuedQuery<T> queued ? Mediator.Dispatch(queued) : Mediator.Dispatch(request));

    public List<T> Await<T>(IObservable<T> stream)
    {
        var values = new List<T>();
        var hasEnded = false;
        Exception? failure = null;
        using var _ = stream.Subscribe(values.Add, error => failure = error, () => hasEnded = true);
        Until(() => hasEnded || failure != null);
        if (failure != null)
            System.Runtime.ExceptionServices.ExceptionDispatchInfo.Throw(failure);
        return values;
    }

    /// <summary>Sends a request of the protocol directly, without an operation, so the client's player doesn't
    /// change.</summary>
    public NetworkEvent Send(MSP.Request request, IMessage message)
    {
        NetworkEvent? answer = null;
        Get<INetworkRequestsSender<MSP.Request>>().send(request, message, e => answer = e);
        Until(() => answer != null);
        return answer!;
    }

    /// <summary>Runs frames. While an answer of the server is due, the game's time stands still, however slow the
    /// machine is.</summary>
    public void Frames(int count = 1)
    {
        for (; count > 0; count--)
        {
            var isWaiting = _game?.Services?.Get<ServerWait>().IsWaiting == true;
            if (isWaiting)
                Thread.Sleep(1);
            Devices.Announce();
            Host.RunFrame(isWaiting ? 0 : Step);
            Devices.NextFrame();
        }
    }

    public void Until(
        Func<bool> condition,
        [System.Runtime.CompilerServices.CallerArgumentExpression(nameof(condition))] string what = ""
    )
    {
        for (var watch = Stopwatch.StartNew(); !condition(); Frames())
            if (watch.Elapsed > Patience)
                throw new TimeoutException(
                    $"In vain: {what}. The chain is at {_game?.Services?.Get<PexaNetworkChain>().GetCurrentStateName()}."
                );
    }

    /// <summary>Waits until the server has answered all requests, and everything that it pushed meanwhile has
    /// arrived.</summary>
    public void Settle()
    {
        do
        {
            if (IsOnline)
                Send(MSP.Request.PING, new Kestro.Networking.Proto.Timestamp());
            Frames();
        } while (Get<PexaSFSConnection>().HasOpenRequests && IsOnline);
    }

    /// <summary>Advances the server's clock, and lets the client hear of it.</summary>
    public void Skip(TimeSpan time)
    {
        _serverOptions.Clock.Advance(time);
        if (!IsOnline)
            return;
        Get<IPingManager>().StartPing();
        Settle();
    }

    /// <summary>Logs in again, which brings the server's player to the client.</summary>
    public void Reconnect()
    {
        Settle();
        Get<IConnectionRestarter>().RestartConnection("A test asks for it", false);
        Until(() => IsOnline);
    }

    /// <summary>Stops the servers, and waits until the client has noticed. It tries to reconnect only while frames
    /// run.</summary>
    public void StopServers()
    {
        _servers?.Dispose();
        _servers = null;
        if (_game != null)
            Until(() => !IsOnline);
    }

    public void StartServers() => _servers = new LocalServers(DataFolder.Require("servers"), 0, _port, _serverOptions);

    /// <summary>Returns a port that stays free while the servers are stopped, as the system gives none below 32768 to a
    /// connection.</summary>
    static int SteadyPort()
    {
        while (true)
        {
            try
            {
                using var probe = new TcpListener(IPAddress.Loopback, Random.Shared.Next(25_000, 32_000));
                probe.Start();
                return ((IPEndPoint)probe.LocalEndpoint).Port;
            }
            catch (SocketException)
            {
                // Another test has it.
            }
        }
    }

    /// <summary>Starts the game with the files that the last run has left, and waits for its login if the servers
    /// run.</summary>
    public void Start()
    {
        Quit();
        Host = new GameHost { Strict = true };
        UI = new UserInterface(new RenderScene { Screen = new Vector2(1280, 720) }, Devices, _content);
        var options = new SessionOptions(BalancerServer.AddressOf(_port), IsTester);
        _game = new GameSession(UI, new SoundMixer(), options, _bind, _withScenes ? null : Connect);
        Host.Add(_game);
        Host.Add(UI);
        _game.Start();
        if (!_withScenes && _servers != null)
            Until(() => IsOnline);
    }

    /// <summary>Ends the game as a crash would: only what is already on the disk is kept.</summary>
    public void Kill() => _folder.WithoutWriting(Quit);

    public void Quit()
    {
        if (_game == null)
            return;
        _game.Dispose();
        _game = null;
        UI.Dispose();
        Host.Dispose();
    }

    public void Dispose()
    {
        Quit();
        _servers?.Dispose();
        _folder.Dispose();
    }

    string? ReadScript(string name) =>
        _content.PathOf($"config/scripts/{name}") is var path && File.Exists(path) ? File.ReadAllText(path) : null;

    static void Connect(Container services)
    {
        services.Get<IUserInfoGlobalModel>().SetUsername("Tester");
        services.Get<PexaNetworkChain>().RestartChain(false);
    }
}
