namespace Kestro.Networking;

/// <summary>Pending requests by id. A request is removed before its result is reported, so that it ends only
/// once.</summary>
public class RequestHistory(INetworkRequestsDefinitionContainer requestDefs, INetworkEventFactory networkEventFactory)
{
    readonly Dictionary<int, RequestObject> requestHistory = [];

    public int Count => requestHistory.Count;

    public void AddRequest(int id, RequestObject request)
    {
        if (!requestHistory.TryAdd(id, request))
            Log.Error("Error: AddObjectToHistory repeated id");
    }

    public RequestObject? GetRequest(int id) => requestHistory.GetValueOrDefault(id);

    public bool HasRequest(int id) => requestHistory.ContainsKey(id);

    public void RemoveRequest(int id, bool stopTimeout)
    {
        if (requestHistory.Remove(id, out var request) && stopTimeout)
            request.StopTimeoutCoroutine();
    }

    /// <summary>Removes all requests without calling their callbacks.</summary>
    public void Clear() => requestHistory.Clear();

    public virtual void CancelAllRequests()
    {
        var requests = requestHistory.ToArray();
        foreach (var (id, _) in requests)
            RemoveRequest(id, stopTimeout: true);
        foreach (var (_, request) in requests)
            request.Invoke(
                networkEventFactory.CreateCancelEvent(
                    request.data,
                    requestDefs.GetRequestDefinition(request.cmd),
                    "request canceled"
                )
            );
    }

    /// <summary>Removes callbacks. Requests without remaining callbacks are dropped, including those that never had
    /// one.</summary>
    public void RemoveCallbacks(object target) => DropWithoutCallbacks(request => request.DeleteDelegates(target));

    public void RemoveCallbacks(Action<NetworkEvent> callback) =>
        DropWithoutCallbacks(request => request.DeleteDelegates(callback));

    void DropWithoutCallbacks(Func<RequestObject, bool> hasNoCallbacks)
    {
        foreach (var (id, request) in requestHistory.ToArray())
            if (hasNoCallbacks(request))
                RemoveRequest(id, stopTimeout: true);
    }
}
