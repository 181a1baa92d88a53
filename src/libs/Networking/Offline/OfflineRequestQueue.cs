/*
 * Stores each change under a rising id and passes it to the sender. AddRequest saves the state and
 * the request and sends a batch of one; Start sends what is still stored. Accepted requests leave
 * through RemoveAcceptedRequests, while OnOfflineResponse sorts errors into those to report, to
 * send again or to leave for later. The id counter is kept in _stateIDPersistence and must stay in
 * step with the last stored request, so the methods that discard requests also set it back.
 */
using Kestro.Offline.Proto;
using CommonError = Kestro.Networking.Proto.RequestErrorCode;
using RequestErrorCode = Kestro.Offline.Proto.RequestErrorCode;

namespace Kestro.Offline.Queue;

/// <summary>Queue of changes that the player makes without waiting for the server. Each change gets the next state id
/// and is stored until the server has accepted it. It is sent at once, and again together with all others after each
/// new connection. Use it on the main thread only.</summary>
public sealed class OfflineRequestQueue : IOfflineRequestQueue, IDisposable
{
    readonly IOfflineClientStateProvider _clientStateProvider;
    readonly IServerTimeProvider _serverTimeProvider;
    readonly IOfflineRequestSender _sender;
    readonly IStateIDPersistence _stateIDPersistence;
    readonly ILastUserStatePersistenceStorage _userStateStorage;
    readonly IUnacceptedRequestStorage _unacceptedRequestStorage;
    /// <summary>
    /// If false, batches carry an empty state, but AddRequest still saves the state locally.
    /// </summary>
    readonly bool _compareOfflineState;

    public OfflineRequestQueue(
        IOfflineClientStateProvider clientStateProvider,
        IServerTimeProvider serverTimeProvider,
        IOfflineRequestSender sender,
        IStateIDPersistence stateIDPersistence,
        ILastUserStatePersistenceStorage userStateStorage,
        IUnacceptedRequestStorage unacceptedRequestStorage,
        bool compareOfflineState = true
    )
    {
        _clientStateProvider = clientStateProvider;
        _serverTimeProvider = serverTimeProvider;
        _sender = sender;
        _stateIDPersistence = stateIDPersistence;
        _userStateStorage = userStateStorage;
        _unacceptedRequestStorage = unacceptedRequestStorage;
        _compareOfflineState = compareOfflineState;
        unacceptedRequestStorage.StorageChanged += OnStorageChanged;
    }

    public event Action<int>? QueueChanged;
    public event Action<int, string>? UnrecoverableErrorOccured;

    public long CurrentStateId => _stateIDPersistence.CurrentID;
    IReadOnlyList<OfflineRequestData> UnacceptedRequests => _unacceptedRequestStorage.UnacceptedRequest;

    public int Size() => UnacceptedRequests.Count;

    void OnStorageChanged() => QueueChanged.InvokeSafe(Size());

    public long AddRequest(string cmd, IMessage e, string configFullVersion)
    {
        // Taking the id already moves the stored counter, and GetState below needs it to know
        // which state is meant.
        var request = new OfflineRequestData
        {
            RequestID = GetNextStateId(),
            Cmd = cmd,
            VersionFull = configFullVersion,
            Binary = e.ToByteString(),
            Timestamp = _serverTimeProvider.getCurrentServerTime(strict: true),
        };
        var state = _clientStateProvider.GetState(request.RequestID);
        // Write the state first. If the program is killed in between, there must be no request without its state.
        _userStateStorage.Write(state);
        _unacceptedRequestStorage.Add(request);
        // Only the new request is sent, not the rest of the queue: with 4 and 5 still waiting,
        // adding 6 sends just 6. As it is stored by now, a later Start can repeat it if this
        // attempt fails.
        SendRequest(Batch([request], state));
        return request.RequestID;
    }

    long GetNextStateId()
    {
        // Checked before the increment, which would otherwise wrap round to a negative id.
        if (CurrentStateId == long.MaxValue)
            throw new InvalidOperationException("Too many requests were created - int64 wasn't enough...");
        // Writes the new value through the property and returns it: a counter of 41 is stored as
        // 42, and the request gets 42.
        return ++_stateIDPersistence.CurrentID;
    }

    public void Start(IReadOnlyCollection<string> validVersions)
    {
        if (Size() > 0)
            SendRequest(GetOfflineBatch(validVersions));
    }

    public void Stop() => _sender.Stop();

    public void SendRequest(OfflineRequestBatch batch, bool next = false) =>
        _sender.SendRequest(batch, OnOfflineResponse, next);

    public OfflineRequestBatch GetOfflineBatch(IReadOnlyCollection<string> validVersions)
    {
        // Must come before the batch is built, so that requests the storage rejects for these
        // versions aren't sent. It can also set the id counter back.
        RemoveInvalidRequests(validVersions);
        return Batch(UnacceptedRequests, _userStateStorage.Read());
    }

    /// <summary>
    /// A batch has one state for all its requests. CopyFrom copies the bytes, so later changes to
    /// the caller's buffer don't reach the batch.
    /// </summary>
    OfflineRequestBatch Batch(IEnumerable<OfflineRequestData> requests, ArraySegment<byte> state) =>
        new()
        {
            Requests = { requests.Select(OfflineQueueHelper.ToRequest) },
            ClientState = _compareOfflineState ? ByteString.CopyFrom(state) : ByteString.Empty,
        };

    /// <summary>Handles errors. The accepted requests have already been removed when this is called.</summary>
    void OnOfflineResponse(NetworkEvent e)
    {
        // Unrecoverable errors go to the listeners; recoverable ones, time-outs and overload send
        // the batch again. After a cancelled or denied request or an invalid config version
        // nothing happens here, and the requests stay stored for the next Start.
        if (e.HandleErrors(RequestErrorCode.UnrecoverableOfflineRequestError))
        {
            Log.Error("OnOfflineResponse UnrecoverableOfflineRequestError");
            UnrecoverableErrorOccured.InvokeSafe(e.errorCode, e.ErrorCodeAsString());
        }
        else if (
            e.HandleErrors(
                RequestErrorCode.RecoverableOfflineRequestError,
                ClientRequestError.ClientTimeout,
                CommonError.ServerOverload
            )
        )
        {
            // The sender has to return the batch as the data of the event. The same batch is
            // repeated, without requests added since.
            SendRequest((OfflineRequestBatch)e.data!, next: true);
        }
        else if (
            !e.HandleErrors(
                ClientRequestError.ClientCanceled,
                ClientRequestError.ClientRequestDenied,
                CommonError.InvalidConfigVersion
            ) && !e.WasErrorHandled
        )
        {
            Log.Error("Unknown offline request error: Undefined behaviour");
            UnrecoverableErrorOccured.InvokeSafe(e.errorCode, e.ErrorCodeAsString());
        }
    }

    /// <summary>
    /// Leaves the id counter alone: once 5 to 7 are accepted, the next request still gets 8.
    /// </summary>
    public void RemoveAcceptedRequests(long lastAcceptedId) =>
        _unacceptedRequestStorage.RemoveAcceptedRequests(lastAcceptedId);

    /// <summary>Takes over the server's state id, but never reuses an id. Returns false if the client was ahead of the
    /// server.</summary>
    public bool SetIdFromServer(long id)
    {
        Log.Info($"Switched offline_state_id to: {id}");
        // Must be read before the counter changes below. An equal id counts as in step.
        var isAhead = id < CurrentStateId;
        if (isAhead)
            Log.Error(
                "client ID went farther than the server id got from create or get player. "
                    + "Client added new requests while we did syncing with the server - need fix ASAP"
            );
        // Waiting requests keep their ids, so the counter can't fall below the last of them: with
        // 5 to 8 waiting and 6 from the server it becomes 8. With an empty queue the server's id
        // is taken as it is, even if it is lower.
        _stateIDPersistence.CurrentID = Size() > 0 ? Math.Max(id, UnacceptedRequests[^1].RequestID) : id;
        return !isAhead;
    }

    public bool RemoveInvalidRequests(IReadOnlyCollection<string> validVersions) =>
        RemoveAndResetId(() =>
            _unacceptedRequestStorage.RemoveInvalidRequests(validVersions, _serverTimeProvider.getCurrentServerTime())
        );

    public void RemoveRequestsStartingFrom(long startRequestId) =>
        RemoveAndResetId(() => _unacceptedRequestStorage.TryRemoveAfter(startRequestId));

    /// <summary>Removes requests. Afterwards the ids continue after the last remaining request.</summary>
    bool RemoveAndResetId(Func<bool> remove)
    {
        // With an empty queue there is no id to derive the counter from, so it stays unchanged.
        if (Size() == 0)
            return false;
        // Read before the removal, since the queue may be empty afterwards.
        var first = UnacceptedRequests[0].RequestID;
        if (!remove())
            return false;
        // With 5, 6 and 7 waiting, removing 6 and 7 sets the counter to 5. Removing all three sets
        // it to 4, so the next request gets 5 again and the ids have no gap.
        _stateIDPersistence.CurrentID = Size() > 0 ? UnacceptedRequests[^1].RequestID : first - 1;
        return true;
    }

    public void Clear()
    {
        // The counter is reset together with the requests. The saved player state stays until the
        // next AddRequest overwrites it.
        _stateIDPersistence.Clear();
        _unacceptedRequestStorage.Clear();
    }

    /// <summary>
    /// The storage comes from outside and may live longer; while subscribed, it would keep this
    /// queue alive and reporting.
    /// </summary>
    public void Dispose() => _unacceptedRequestStorage.StorageChanged -= OnStorageChanged;
}
