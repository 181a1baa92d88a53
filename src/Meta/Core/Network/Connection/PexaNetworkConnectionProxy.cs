/*
 * Stands between the game and a connection that comes and goes. Register takes over a connection
 * and creates a sender for it, and Unregister drops both; a step that ends without success, or a
 * restart, closes the connection as well. Requests go through send, which first asks
 * ReasonToRefuse and answers refused ones with a denied event. It also tracks the requests that
 * change the player, from sending until their answer is applied. Server events take the other way,
 * through the listener.
 */
using Google.Protobuf;

namespace Pexa.Meta.Network;

/// <summary>The only access of the game to the meta server. It has a connection while the network chain is active, and
/// its event listeners stay registered over several connections. During a match it refuses requests that would block
/// the menus.</summary>
public sealed class PexaNetworkConnectionProxy
    : INetworkRequestsSender<MSP.Request>,
        INetworkEventsBroadcaster<MSP.Event>,
        IConnectionHolder<IAProtocolDefinition>,
        IConnectionRestarter,
        INetworkConnectionStateObserver,
        INetworkConnectionState,
        INetworkConnectionRequestState,
        IDisposable
{
    readonly IAProtocolDefinition _protocol;
    readonly IFactory<IPexaNetworkSender> _senderFactory;
    readonly IFactory<IResponsePreprocessor> _preprocessorFactory;
    readonly INetworkEventFactory _networkEventFactory;
    readonly PexaNetworkChain _networkChain;
    readonly PexaNetworkChainObserver _networkChainObserver;
    readonly DarkPocketBufferedEventListner _listener;
    readonly IDarkPocketState _darkPocketState;
    readonly IOfflineRequestDarkPocketFilter _offlineRequestFilter;
    readonly ReactiveCollection<MSP.Request> _activeStateChangeRequests = [];
    SFSConnection<IAProtocolDefinition>? _connection;
    IPexaNetworkSender? _sender;
    /// <summary>
    /// Goes down before the caller's callback runs, while the entry in the list goes after it. With
    /// one open request, the callback therefore sees a count of 0 and a list of 1.
    /// </summary>
    int _unansweredStateChanges;

    public PexaNetworkConnectionProxy(
        IAProtocolDefinition protocol,
        IFactory<IPexaNetworkSender> senderFactory,
        IFactory<IResponsePreprocessor> preprocessorFactory,
        INetworkEventFactory networkEventFactory,
        PexaNetworkChain networkChain,
        PexaNetworkChainObserver networkChainObserver,
        DarkPocketBufferedEventListner listener,
        IDarkPocketState darkPocketState,
        IOfflineRequestDarkPocketFilter offlineRequestFilter
    )
    {
        _protocol = protocol;
        _senderFactory = senderFactory;
        _preprocessorFactory = preprocessorFactory;
        _networkEventFactory = networkEventFactory;
        _networkChain = networkChain;
        _networkChainObserver = networkChainObserver;
        _listener = listener;
        _darkPocketState = darkPocketState;
        _offlineRequestFilter = offlineRequestFilter;
        networkChainObserver.StateEndedWithoutSuccess += OnStateEnded;
    }

    public event Action? OnNetworkEstablished;
    public event Action<string>? OnNetworkCutoff;

    public IReadOnlyReactiveCollection<MSP.Request> StateChangeQuery => _activeStateChangeRequests;
    public bool AwaitsStateChange => _unansweredStateChanges > 0;

    public IObservable<bool> NetworkEstablishedAsObservable =>
        Observable.Create<bool>(observer =>
        {
            void Gained() => observer.OnNext(true);
            void Lost(string reason) => observer.OnNext(false);
            // Both handlers are attached before the current value is given, so a change that the
            // observer causes while it handles that value isn't lost. They belong to this one
            // subscription, and disposing it leaves other observers alone.
            OnNetworkEstablished += Gained;
            OnNetworkCutoff += Lost;
            observer.OnNext(IsNetworkEstablished());
            return () =>
            {
                OnNetworkEstablished -= Gained;
                OnNetworkCutoff -= Lost;
            };
        });

    public Type? GetCurrentStateType() => _networkChain.GetCurrentStateType();

    /// <summary>
    /// The sender is set after the connection and both are cleared together, so a sender implies a
    /// connection. Having both isn't enough: the chain must also have reached its active step.
    /// </summary>
    public bool IsNetworkEstablished() =>
        _sender != null && _connection!.IsConnectionActive() && GetCurrentStateType() == typeof(ActiveNetworkState);

    public void send(
        MSP.Request request,
        IMessage e,
        Action<NetworkEvent>? callback = null,
        object? data = null,
        float? timeout = null,
        bool next = false,
        bool useTimeoutInQueue = true
    )
    {
        var definition = _protocol[request];
        // A refused request doesn't throw. The caller learns of it through the same callback as
        // for a real answer, with an event that holds the reason.
        if (ReasonToRefuse(definition) is { } reason)
            callback.InvokeNextFrame(_networkEventFactory.CreateDeniedEvent(data, reason, definition));
        else
        {
            if (definition.ChangesPlayer())
            {
                // The request stays in the list until its answer is applied, because the offline commands that wait for
                // it must see the new state.
                _activeStateChangeRequests.Add(request);
                _unansweredStateChanges++;
                // Delegates run in the order in which they are combined: count down, caller's
                // callback, remove from the list. This also works without a callback from the
                // caller. If the same request was sent twice, Remove takes out one entry for each
                // answer.
                callback = (_ => _unansweredStateChanges--) + callback;
                callback += _ => _activeStateChangeRequests.Remove(request);
            }
            // The sender can't be null here, because ReasonToRefuse gives a reason whenever there
            // is none.
            _sender!.send(request, e, callback, data, timeout, next, useTimeoutInQueue);
        }
        // The filter is told of refused requests too.
        _offlineRequestFilter.RequestExecuted(request);
    }

    public void RemoveCallbacks(Action<NetworkEvent> callback) => SenderOrWarning()?.RemoveCallbacks(callback);

    public void RemoveCallbacks(object target) => SenderOrWarning()?.RemoveCallbacks(target);

    public void addEventListener(MSP.Event e, Action<NetworkEvent> callback) =>
        _listener.AddEventListener(_protocol[e].CommandString, callback);

    public void removeEventListener(MSP.Event e, Action<NetworkEvent> callback) =>
        _listener.RemoveEventListener(_protocol[e].CommandString, callback);

    public void Register(SFSConnection<IAProtocolDefinition> connection)
    {
        // The old connection is dropped first. Otherwise its events would still reach the
        // listeners, and its sender would never be disposed.
        if (_connection != null)
            Unregister();
        connection.SetPreprocessor(_preprocessorFactory.Create());
        connection.OnServerEvent.addAnyListener(OnServerEvent);
        _connection = connection;
        _sender = _senderFactory.Create();
        // Raised last, so that subscribers find the connection and the sender in place.
        OnNetworkEstablished.InvokeSafe();
    }

    public void Unregister()
    {
        // The fields are cleared before the sender is disposed and the loss is reported, so code
        // that runs during either already sees the network as gone. The loss is reported even if
        // nothing was registered.
        var sender = _sender;
        ClearConnection();
        sender?.Dispose();
        OnNetworkCutoff.InvokeSafe("Unregister");
    }

    public void RestartConnection(string reason, bool withTimeout)
    {
        Log.Warning(
            $"Restarting Connection. Reason: {reason}, with timeout: {withTimeout}, inside DP: {_darkPocketState.IsInside}"
        );
        CloseConnection();
        // During a match the chain waits in either case: withTimeout false inside a match still
        // passes true.
        _networkChain.RestartChain(withTimeout || _darkPocketState.IsInside);
    }

    /// <summary>Closes the connection at the end of the session. Listeners aren't notified, since they end with the
    /// session too.</summary>
    public void Dispose()
    {
        // Detached before the disconnect, so that a step that fails because of it can't call
        // CloseConnection and notify the listeners.
        _networkChainObserver.StateEndedWithoutSuccess -= OnStateEnded;
        _connection?.Disconnect();
        ClearConnection();
        _listener.RemoveAllEventListener();
    }

    /// <summary>
    /// Returns null if the request may be sent. Without an established network everything is
    /// refused. During a match, a blocking request passes only if its definition ignores the match,
    /// or if it is an offline batch that the filter lets through. Requests that don't block pass
    /// there too.
    /// </summary>
    string? ReasonToRefuse(NetworkProtocolRequestDefinition<MSP.Request> definition)
    {
        if (!IsNetworkEstablished())
            return "Network is not established yet";
        var isAllowedBatch =
            definition.Request == MSP.Request.PROCESS_OFFLINE_BATCH
            && _offlineRequestFilter.IsOfflineRequestIgnoreDarkPocket();
        if (!_darkPocketState.IsInside || !definition.isBlocking || definition.IsIgnoreDarkPocket() || isAllowedBatch)
            return null;
        Log.Error("[state_change] requests are forbidden inside Rozo Rirozo, please see: docs/session.md");
        return "cannot send [state_change] inside DarkPocket";
    }

    IPexaNetworkSender? SenderOrWarning()
    {
        if (_sender == null)
            Log.Warning("Removing callback is not allowed until network is established");
        return _sender;
    }

    void OnServerEvent(CallEventArgsBase<string> args)
    {
        if (args.Content is NetworkEvent e)
            _listener.CallEvent(e);
    }

    /// <summary>
    /// This holds for each step of the chain, not only for the active one.
    /// </summary>
    void OnStateEnded(Type state, NetworkStateError? error) => CloseConnection();

    /// <summary>Closes the connection and cancels its requests. It is unregistered first, so that a caller who is
    /// notified can't send another request to the dead connection.</summary>
    void CloseConnection()
    {
        // Kept in a local variable, because Unregister clears the field and the requests are
        // cancelled after it.
        var connection = _connection;
        Unregister();
        connection?.cancelAllRequests();
        // The listeners themselves must outlive a reconnect, so RemoveAllEventListener is left to
        // Dispose.
        _listener.Clear();
    }

    void ClearConnection()
    {
        _connection?.OnServerEvent.removeAnyListener(OnServerEvent);
        _connection = null;
        _sender = null;
    }
}
