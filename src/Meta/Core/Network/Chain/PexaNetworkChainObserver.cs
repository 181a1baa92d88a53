using System.Reactive;
using Kestro.Networking.Proto;
using ExtendedPlayer = pexaDTO.ExtendedPlayer;

namespace Pexa.Meta.Network;

/// <summary>Offers the events of the network chain as streams.</summary>
public sealed class PexaNetworkChainObserver : IDisposable
{
    readonly PexaNetworkChain _chain;
    readonly PexaSFSConnection _connection;
    readonly ReactiveEvent<ExtendedPlayer> _playerReceived = new();
    readonly ReactiveEvent<PexaSFSConnection> _connected = new();
    readonly ReactiveProperty<bool> _isConnected = new();
    readonly ReactiveEvent<byte[]?> _configReceived = new();
    readonly ReactiveEvent<float> _configProgress = new();
    readonly ReactiveEvent<JoinZoneEvent> _joinZoneReceived = new();
    readonly ReactiveEvent<quibDTO.BanEventData> _userBanned = new();
    readonly ReactiveEvent<Unit> _startCreatePlayer = new();
    readonly ReactiveEvent<Unit> _waitNetworkStarted = new();
    readonly ReactiveEvent<Unit> _timeOut = new();
    readonly ReactiveEvent<Unit> _newVersionInStore = new();
    readonly ReactiveEvent<Unit> _engineServicesInitialized = new();

    public PexaNetworkChainObserver(PexaNetworkChain chain, PexaSFSConnection connection)
    {
        _chain = chain;
        _connection = connection;
        chain.OnStateEndedWithoutSuccess += OnStateEnded;
        chain.OnStatePreStartEvent.addAnyListener(OnStateComing);
        chain.OnStateStartEvent.addAnyListener(OnStateStarted);
        chain.OnStateSuccessEvent.addAnyListener(OnStateSucceeded);
    }

    /// <summary>Fires when a step has failed or was stopped. If it was stopped, the error is null.</summary>
    public event Action<Type, NetworkStateError?>? StateEndedWithoutSuccess;

    /// <summary>Fires with each new connection, once the player is loaded or created.</summary>
    public IObservable<ExtendedPlayer> PlayerReceived => _playerReceived;

    /// <summary>Fires each time that the chain becomes active.</summary>
    public IObservable<PexaSFSConnection> Connected => _connected;

    /// <summary>Whether the chain has ever been active. It stays true when the connection is lost.</summary>
    public IReadOnlyReactiveProperty<bool> IsConnected => _isConnected;

    /// <summary>Fires when there is a newer archive. The archive is null if the session has gone too far to use it
    /// without a restart.</summary>
    public IObservable<byte[]?> OnConfigReceived => _configReceived;
    public IObservable<float> OnConfigProgress => _configProgress;
    public IObservable<JoinZoneEvent> JoinZoneReceived => _joinZoneReceived;
    public bool JoinedZone { get; set; }

    /// <summary>Fires when the chain waits for the name of a new player; see
    /// <see cref="IUserInfoGlobalModel"/>.</summary>
    public IObservable<Unit> StartCreatePlayer => _startCreatePlayer;
    public IObservable<Unit> WaitNetworkStarted => _waitNetworkStarted;
    public IObservable<quibDTO.BanEventData> UserBanned => _userBanned;

    /// <summary>Fires when an attempt has failed and the chain waits before the next.</summary>
    public IObservable<Unit> OnTimeOutEvent => _timeOut;
    public IObservable<Unit> OnApplicationHaveNewVersionInStore => _newVersionInStore;
    public IObservable<Unit> OnEngineServicesInitialized => _engineServicesInitialized;

    public void Dispose()
    {
        _chain.OnStateEndedWithoutSuccess -= OnStateEnded;
        _chain.OnStatePreStartEvent.removeAnyListener(OnStateComing);
        _chain.OnStateStartEvent.removeAnyListener(OnStateStarted);
        _chain.OnStateSuccessEvent.removeAnyListener(OnStateSucceeded);
    }

    void OnStateComing(CallEventArgsBase<Type> args)
    {
        switch (args.Content)
        {
            case CheckOnNewVersionState check:
                check.OnApplicationHaveNewVersionInStore += () => _newVersionInStore.Raise(Unit.Default);
                break;
            case ConfigNetworkState config:
                config.OnProgress += _configProgress.Raise;
                config.OnResultReceived += _configReceived.Raise;
                break;
            case JoinZoneNetworkState zone:
                zone.JoinZoneReceived += OnJoinZone;
                break;
            case RequestNetworkState<ExtendedPlayer> request:
                if (request is CreatePlayerNetworkState)
                    _startCreatePlayer.Raise(Unit.Default);
                request.OnResultReceived += _playerReceived.Raise;
                break;
            case WaitNetworkState:
                _waitNetworkStarted.Raise(Unit.Default);
                break;
        }
    }

    void OnJoinZone(JoinZoneEvent e)
    {
        JoinedZone = true;
        _joinZoneReceived.Raise(e);
    }

    void OnStateStarted(CallEventArgsBase<Type> args)
    {
        if (args.Event == typeof(TimeoutNetworkState))
            _timeOut.Raise(Unit.Default);
        if (args.Event != typeof(ActiveNetworkState))
            return;
        _connected.Raise(_connection);
        _isConnected.Value = true;
    }

    void OnStateSucceeded(CallEventArgsBase<Type> args)
    {
        if (args.Event == typeof(EngineServicesInitializationState))
            _engineServicesInitialized.Raise(Unit.Default);
    }

    void OnStateEnded(Type state, NetworkStateError? error)
    {
        if (error is { Error: JoinZoneNetworkState.BanError, Payload: quibDTO.BanEventData ban })
            _userBanned.Raise(ban);
        StateEndedWithoutSuccess.InvokeSafe(state, error);
    }
}
