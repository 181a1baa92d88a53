/*
 * Hands requests straight to the connection once the observer reports that the zone is joined.
 * Before that, a request is logged as an error and answered with a denied event.
 */
using Google.Protobuf;

namespace Pexa.Meta.Network;

/// <summary>Sends requests past the queue. It is meant for pings, since the queue may itself be waiting for a
/// ping.</summary>
public sealed class NetworkRequestSenderWithoutQueue(
    PexaSFSConnection connection,
    INetworkEventFactory networkEventFactory,
    PexaNetworkChainObserver networkChainObserver,
    ITimeoutHolder timeoutHolder
) : INetworkRequestsSender<MSP.Request>
{
    /// <summary>
    /// The arguments next and useTimeoutInQueue have no effect here, since there is no queue.
    /// </summary>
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
        var definition = connection.ProtocolDefinition[request];
        if (networkChainObserver.JoinedZone)
        {
            connection.send(definition.CommandString, e, timeout ?? timeoutHolder.GetTimeout(request), callback, data);
            return;
        }
        Log.Error($"Cannot send request before join_zone cmd={definition.CommandString}");
        // The denial is given during this call, not in the next frame, so the caller's callback
        // runs before send returns.
        callback.InvokeSafe(networkEventFactory.CreateDeniedEvent(data, "cannot call before join_zone", definition));
    }

    public void RemoveCallbacks(Action<NetworkEvent> callback) => connection.RemoveCallbacks(callback);

    public void RemoveCallbacks(object target) => connection.RemoveCallbacks(target);
}
