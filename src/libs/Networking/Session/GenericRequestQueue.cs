namespace Kestro.Networking;

/// <summary>Sends requests to the server one at a time. A blocking request is only sent while the server responds:
/// after a failed ping it waits for a successful one or for a new connection. Use it on the main thread only.</summary>
public sealed class GenericRequestQueue : IDisposable
{
    /// <summary>Sends a request through the connection, which calls back once when the request has ended.</summary>
    public delegate void SendDelegate(
        string cmd,
        IMessage e,
        float timeout,
        Action<NetworkEvent>? callback,
        object? data
    );

    /// <summary>A request in the queue. Its time-out in seconds is applied in the queue and again after
    /// sending.</summary>
    sealed class GenericRequest(string cmd, IMessage e, Action<NetworkEvent>? callback, object? data, float timeout)
        : RequestObject(cmd, callback, data)
    {
        public IMessage E { get; } = e;
        public float Timeout { get; } = timeout;
    }

    readonly SendDelegate _sendDelegate;
    readonly Action<Action<NetworkEvent>> _removeCallbacksByAction;
    readonly Action<object> _removeCallbacksByTarget;
    readonly IPingManager _pingManager;
    readonly INetworkRequestsDefinitionContainer _requestsDefinition;
    readonly Func<NetworkSettings.Config> _getConfig;
    readonly Action<string, bool> _restartConnection;
    readonly INetworkEventFactory _networkEventFactory;
    readonly List<GenericRequest> _queue = [];
    GenericRequest? _currentRequest;
    bool _lastPingSuccessful = true;

    public GenericRequestQueue(
        SendDelegate sendDelegate,
        Action<Action<NetworkEvent>> removeCallbacksByAction,
        Action<object> removeCallbacksByTarget,
        IPingManager pingManager,
        INetworkRequestsDefinitionContainer requestsDefinition,
        Func<NetworkSettings.Config> getConfig,
        Action<string, bool> restartConnection,
        INetworkEventFactory networkEventFactory
    )
    {
        _sendDelegate = sendDelegate;
        _removeCallbacksByAction = removeCallbacksByAction;
        _removeCallbacksByTarget = removeCallbacksByTarget;
        _pingManager = pingManager;
        _requestsDefinition = requestsDefinition;
        _getConfig = getConfig;
        _restartConnection = restartConnection;
        _networkEventFactory = networkEventFactory;
        pingManager.OnPingFinished += OnPingFinished;
    }

    /// <summary>Raised once for each request that was sent and has ended.</summary>
    public event Action<NetworkEvent>? OnRequestFinished;

    public void Dispose() => _pingManager.OnPingFinished -= OnPingFinished;

    public bool IsRequestInProgress() => _currentRequest != null;

    /// <summary>Adds a request. With <paramref name="next"/> it is put at the front of the queue.</summary>
    public void AddRequest(
        string cmd,
        IMessage e,
        Action<NetworkEvent>? callback,
        object? data,
        float timeout,
        bool next = false,
        bool useTimeoutInQueue = true
    )
    {
        var request = new GenericRequest(cmd, e, callback, data, timeout);
        if (useTimeoutInQueue)
            request.StartTimeoutCoroutine(() => CancelRequestWithTimeout(request), timeout);
        _queue.Insert(next ? 0 : _queue.Count, request);
        if (!IsRequestInProgress())
            SendNextRequestFromQueue();
    }

    void SendNextRequestFromQueue()
    {
        if (_queue.Count == 0)
            return;
        if (IsRequestInProgress())
        {
            Log.Error("Error: checking to send from queue while we have a current request");
            return;
        }
        if (IsNextRequestBlocking())
        {
            if (_pingManager.PingInProcess)
                return;
            if (!_lastPingSuccessful)
            {
                _pingManager.ForceSendPing(_getConfig().TestingPingTimeout / 1000);
                return;
            }
        }
        SendRequest(RemoveRequest(0));
    }

    bool IsNextRequestBlocking() => _requestsDefinition.GetRequestDefinition(_queue[0].cmd).isBlocking;

    GenericRequest RemoveRequest(int index)
    {
        var request = _queue[index];
        request.StopTimeoutCoroutine();
        _queue.RemoveAt(index);
        return request;
    }

    void SendRequest(GenericRequest request)
    {
        _currentRequest = request;
        _sendDelegate(
            request.cmd,
            request.E,
            request.Timeout,
            request.callback + OnRequestFinishedCallback,
            request.data
        );
    }

    /// <summary>Sends the next request. It runs after the caller's own callback, so requests from that are already in
    /// the queue.</summary>
    void OnRequestFinishedCallback(NetworkEvent e)
    {
        _currentRequest = null;
        OnRequestFinished.InvokeSafe(e);
        if (!IsRequestInProgress())
            SendNextRequestFromQueue();
    }

    void OnPingFinished(bool success)
    {
        _lastPingSuccessful = success;
        if (_queue.Count == 0 || IsRequestInProgress())
            return;
        if (!success && IsNextRequestBlocking())
        {
            _restartConnection(
                "testing ping failed - disconect to cancel all requests, "
                    + "so that will not fail with timeout and block the game until connection",
                true
            );
            return;
        }
        if (!success)
            Log.Error("Sending request on PingFinished, this shouldn't break anything, but shouldn't happen");
        SendNextRequestFromQueue();
    }

    /// <summary>Forgets a failed ping, as it says nothing about the next connection.</summary>
    public void OnNetworkCutoff() => _lastPingSuccessful = true;

    void CancelRequestWithTimeout(GenericRequest request)
    {
        if (_queue.Remove(request))
            Deny(request, "canceled inside GenericQueue");
        else
            Log.Error($"CancelRequestWithTimeout called with not found. Request cmd:{request.cmd}");
    }

    /// <summary>Cancels all requests in the queue. The request that was already sent is cancelled by the
    /// connection.</summary>
    public void CancelAllRequests()
    {
        while (_queue.Count > 0)
            Deny(RemoveRequest(0), "canceling all requests");
    }

    void Deny(GenericRequest request, string reason) =>
        request.Invoke(
            _networkEventFactory.CreateDeniedEvent(
                request.data,
                reason,
                _requestsDefinition.GetRequestDefinition(request.cmd)
            )
        );

    public void RemoveCallbacks(Action<NetworkEvent> callback) =>
        RemoveCallbacks(
            request => request.DeleteDelegates(callback),
            () => _removeCallbacksByAction(OnRequestFinishedCallback)
        );

    public void RemoveCallbacks(object target) =>
        RemoveCallbacks(request => request.DeleteDelegates(target), () => _removeCallbacksByTarget(this));

    /// <summary>Removes callbacks. Requests without remaining callbacks are dropped silently.</summary>
    void RemoveCallbacks(Func<GenericRequest, bool> hasNoCallbacks, Action forgetCurrent)
    {
        for (var i = _queue.Count - 1; i >= 0; i--)
            if (hasNoCallbacks(_queue[i]))
                RemoveRequest(i);
        if (_currentRequest == null || !hasNoCallbacks(_currentRequest))
            return;
        forgetCurrent();
        _currentRequest = null;
        SendNextRequestFromQueue();
    }
}
