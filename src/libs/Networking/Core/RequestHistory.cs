namespace Kestro.Networking;

/// <summary>The requests that wait for their answers, by id. Whoever ends a request takes it out first, so each ends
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

    /// <summary>Nobody is told.</summary>
    public void Clear() => requestHistory.Clear();

    public virtual void CancelAllRequests()
    {
        var all = requestHistory.ToArray();
        foreach (var (id, _) in all)
            RemoveRequest(id, stopTimeout: true);
        foreach (var (_, request) in all)
            request.Invoke(
                networkEventFactory.CreateCancelEvent(
                    request.data,
                    requestDefs.GetRequestDefinition(request.cmd),
                    "request canceled"
                )
            );
    }

    /// <summary>Requests that nobody waits for any more are dropped, also those that nobody ever waited for.</summary>
    public void RemoveCallbacks(object target) => Drop(request => request.DeleteDelegates(target));

    public void RemoveCallbacks(Action<NetworkEvent> callback) => Drop(request => request.DeleteDelegates(callback));

    void Drop(Func<RequestObject, bool> isAlone)
    {
        foreach (var (id, request) in requestHistory.ToArray())
            if (isAlone(request))
                RemoveRequest(id, stopTimeout: true);
    }
}
