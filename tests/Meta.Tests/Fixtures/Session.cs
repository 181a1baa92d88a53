using System.Diagnostics;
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

/// <summary>The real session against real servers, in a data folder and on ports of its own. It starts logged in as a new player whose
/// cheats are served. Make it in the test itself, with <c>using</c>: it belongs to that thread.</summary>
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

    /// <param name="bind">Adds to the session's container; <see cref="Binding.Preferred"/> wins over the game's own row.</param>
    /// <param name="withScenes">Starts as the game does, at the loading screen, and leaves the rest to the test.</param>
    /// <param name="connect">Without it nothing runs until <see cref="Start"/>.</param>
    /// <param name="asGuest">Without it the start waits at the sign-in window.</param>
    public Session(
        Action<Container>? bind = null,
        bool withScenes = false,
        bool connect = true,
        ContentFolder? content = null,
        bool asGuest = true
    )
    {
        Log.Quiet = true;
        _bind = bind;
        _withScenes = withScenes;
        _content = content ?? ContentFolder.Find();
        _serverOptions = new() { IsTester = true, ReadScript = ReadScript };
        _servers = new LocalServers(DataFolder.Require("servers"), 0, 0, _serverOptions);
        _port = _servers.Balancer.Port;
        if (asGuest)
        {
            var storage = new NonRemovableStorage();
            storage.Add(QuorlIdGameService.GUEST_LOGIN_KEY, true);
            storage.Save();
        }
        if (connect)
            Start();
    }

    /// <summary>Of the game, from its next start on; the servers obey cheats all the same.</summary>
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

    /// <summary>A query or a command that answers at once.</summary>
    public T Ask<T>(IRequest<T> request) => Mediator.Dispatch(request);

    /// <summary>Runs a request to its end, and gives its values: none for a command that the server has refused. Its error is thrown.</summary>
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

    /// <summary>Sends a request of the protocol as it is, past the operations: the player's state here doesn't change.</summary>
    public NetworkEvent Send(MSP.Request request, IMessage message)
    {
        NetworkEvent? answer = null;
        Get<INetworkRequestsSender<MSP.Request>>().send(request, message, e => answer = e);
        Until(() => answer != null);
        return answer!;
    }

    /// <summary>The game's time stands still while an answer of the server is due, however slow the machine is.</summary>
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

    /// <summary>Until the server has answered all, and what it pushed meanwhile is here.</summary>
    public void Settle()
    {
        do
        {
            if (IsOnline)
                Send(MSP.Request.PING, new Kestro.Networking.Proto.Timestamp());
            Frames();
        } while (Get<PexaSFSConnection>().HasOpenRequests && IsOnline);
    }

    /// <summary>Moves the server's clock on, and lets the client hear of it.</summary>
    public void Skip(TimeSpan time)
    {
        _serverOptions.Clock.Advance(time);
        if (!IsOnline)
            return;
        Get<IPingManager>().StartPing();
        Settle();
    }

    /// <summary>A new login, which brings the server's player.</summary>
    public void Reconnect()
    {
        Settle();
        Get<IConnectionRestarter>().RestartConnection("A test asks for it", false);
        Until(() => IsOnline);
    }

    /// <summary>The client's attempts to get back begin only when frames run.</summary>
    public void StopServers()
    {
        _servers?.Dispose();
        _servers = null;
        if (_game != null)
            Until(() => !IsOnline);
    }

    public void StartServers() => _servers = new LocalServers(DataFolder.Require("servers"), 0, _port, _serverOptions);

    /// <summary>Starts the game on the files that the last one has left, and waits for its login where one can come.</summary>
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

    /// <summary>Ends the game as a crash does: only what is on the disk already stays.</summary>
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
