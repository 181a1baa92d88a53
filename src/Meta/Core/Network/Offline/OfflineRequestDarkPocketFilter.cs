namespace Pexa.Meta.Network;

/// <summary>Decides whether offline requests may be sent during a match. They only are if they have to precede a
/// request that is allowed during a match.</summary>
public interface IOfflineRequestDarkPocketFilter
{
    bool IsOfflineRequestIgnoreDarkPocket();
    void AddPendingRequests(MSP.Request request);
    void RequestExecuted(MSP.Request request);
}

public sealed class OfflineRequestDarkPocketFilter(IAProtocolDefinition protocol) : IOfflineRequestDarkPocketFilter
{
    readonly HashSet<MSP.Request> _pendingRequests = [];

    public bool IsOfflineRequestIgnoreDarkPocket() => _pendingRequests.Count > 0;

    public void AddPendingRequests(MSP.Request request)
    {
        if (!protocol.IsBlocking(request) || protocol[request].IsIgnoreDarkPocket())
            _pendingRequests.Add(request);
    }

    public void RequestExecuted(MSP.Request request) => _pendingRequests.Remove(request);
}
