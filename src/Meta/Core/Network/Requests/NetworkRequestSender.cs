/*
 * Checks each request before it may enter the queue, and ties the block of the menus to the life
 * of the request. A request passes the version check, then the check for an active blocking
 * request; only then does it take the block, and its message is copied and queued. The list of
 * blocking requests serves both the refusal and the shared block, so a request has to leave it
 * through its callback before the next change of the player can be sent.
 */
using Engine.Modeling;
using Google.Protobuf;
using Kestro.UIBlocker;

namespace Pexa.Meta.Network;

public interface IPexaNetworkSender : INetworkRequestsSender<MSP.Request>, IDisposable
{
    /// <summary>Cancels all requests that haven't been sent yet.</summary>
    void Reset();
}

/// <summary>Sends one request at a time. A request that changes the player blocks the menus until it has ended;
/// meanwhile another such request is refused. The callback of a refused request is called in the next frame.</summary>
public sealed class NetworkRequestSender : IPexaNetworkSender
{
    readonly GenericRequestQueue _queue;
    readonly PexaSFSConnection _connection;
    readonly ITimeoutHolder _timeoutHolder;
    readonly IRequestVersionInspector _requestVersionInspector;
    readonly INetworkEventFactory _networkEventFactory;
    readonly IUIBlockerDataQueue _blockerQueue;

    /// <summary>The active requests that block the menus, the oldest first. They share one block, which is removed when
    /// the last of them has ended.</summary>
    readonly List<MSP.Request> _blocking = [];
    /// <summary>
    /// Null while no request blocks the menus. Otherwise it is the block built for the request that
    /// joined last.
    /// </summary>
    UIBlockData? _currentBlocker;

    public NetworkRequestSender(
        PexaSFSConnection connection,
        INetworkEventFactory networkEventFactory,
        IPingManager pingManager,
        IConnectionRestarter connectionRestarter,
        IAppSettings<NetworkSettings.Config> networkConfig,
        IRequestVersionInspector requestVersionInspector,
        ITimeoutHolder timeoutHolder,
        IUIBlockerDataQueue blockerQueue
    )
    {
        _connection = connection;
        _networkEventFactory = networkEventFactory;
        _requestVersionInspector = requestVersionInspector;
        _timeoutHolder = timeoutHolder;
        _blockerQueue = blockerQueue;
        // The settings are passed as a function, so the queue reads the current ones each time it
        // asks.
        _queue = new GenericRequestQueue(
            (cmd, message, timeout, callback, data) => connection.send(cmd, message, timeout, callback, data),
            connection.RemoveCallbacks,
            connection.RemoveCallbacks,
            pingManager,
            connection.ProtocolDefinition,
            () => networkConfig.Settings,
            connectionRestarter.RestartConnection,
            networkEventFactory
        );
    }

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
        var definition = _connection.ProtocolDefinition[request];
        // This comes before the block is taken, so a cancelled request leaves nothing to unblock.
        // The inspector itself schedules the restart.
        if (!_requestVersionInspector.InspectRequest(request))
        {
            callback.InvokeNextFrame(
                _networkEventFactory.CreateCancelEvent(
                    data,
                    definition,
                    "request canceled due to invalid config version"
                )
            );
            return;
        }
        // The list also holds requests that only carry the BlockUi tag, so such a request makes a
        // change of the player be refused too. The reverse isn't so: a tagged request that changes
        // nothing is let through and joins the list.
        if (definition.ChangesPlayer() && _blocking.Count > 0)
        {
            var reason = $"cannot send [state_change] when state_change not completed {_blocking[^1]}";
            callback.InvokeNextFrame(_networkEventFactory.CreateDeniedEvent(data, reason, definition));
            return;
        }
        if (definition.ChangesPlayer() || definition.ContainsTag(ProtocolTags.BlockUi))
        {
            Block(request);
            // Unblocking runs first, so the caller's callback already finds the request gone from
            // the list and can send the next change of the player at once.
            callback = (_ => Unblock(request)) + callback;
        }

        // The message is copied, because the caller may change it while the request is waiting.
        var message = e.Descriptor.Parser.ParseFrom(e.ToByteArray());
        _queue.AddRequest(
            definition.CommandString,
            message,
            callback,
            data,
            timeout ?? _timeoutHolder.GetTimeout(request),
            next,
            useTimeoutInQueue
        );
    }

    public void RemoveCallbacks(Action<NetworkEvent> callback)
    {
        _queue.RemoveCallbacks(callback);
        _connection.RemoveCallbacks(callback);
    }

    public void RemoveCallbacks(object target)
    {
        _queue.RemoveCallbacks(target);
        _connection.RemoveCallbacks(target);
    }

    public void Reset()
    {
        Log.Info("[NetworkRequestSender] Reset");
        _queue.CancelAllRequests();
        _queue.OnNetworkCutoff();
    }

    public void Dispose()
    {
        Reset();
        _queue.Dispose();
    }

    void Block(MSP.Request request)
    {
        // The new block is queued before the old one is removed, so the menus aren't free in
        // between. If A blocks and B joins, B's block replaces A's; when A ends, B is still listed
        // and the block stays; when B ends, it goes.
        var previousBlocker = _currentBlocker;
        _blocking.Add(request);
        _currentBlocker = new UIBlockerBuilder().BlockAll().WithWaitingAnimation(true).Build($"Request - {request}");
        _blockerQueue.Enqueue(_currentBlocker, UIBlockQueuePriority.Network);
        if (previousBlocker != null)
            _blockerQueue.Dequeue(previousBlocker);
    }

    void Unblock(MSP.Request request)
    {
        _blocking.Remove(request);
        if (_blocking.Count > 0 || _currentBlocker is not { } blocker)
            return;
        // Cleared together with the list, so the next request starts without a previous block to
        // remove.
        _currentBlocker = null;
        _blockerQueue.Dequeue(blocker);
    }
}
