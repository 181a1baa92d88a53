/*
 * Records changes made on the client as requests in the offline queue, and sends that queue in
 * batches. The offline command handlers call Commit with the changed clone and publish it
 * afterwards. ARPCExecutor calls SendOfflineBatch before an online request if unaccepted requests
 * are waiting.
 */
using Google.Protobuf;
using Kestro.ConfigVersioning;
using Kestro.Offline.Queue;
using Pexa.Meta.State;

namespace Pexa.Meta.Network;

public interface IOfflineModificationCommitter
{
    /// <summary>Stores a request until the server has replayed it. It must be called before the new state is
    /// published.</summary>
    void Commit(MSP.Request request, IMessage message, Player newState);

    /// <summary>Sends all requests that the server hasn't accepted yet.</summary>
    void SendOfflineBatch();
}

public sealed class OfflineModificationCommitter(
    OfflineRequestQueue queue,
    IAProtocolDefinition protocol,
    IAppSettings<ConfigVersion> version,
    IAppSettings<NetworkSettings.Server> server,
    INetworkConnectionRequestState requestState,
    IOfflineClientStateSetter stateSetter,
    IRequestVersionInspector versionInspector,
    PexaSFSConnection connection,
    SessionOptions options
) : IOfflineModificationCommitter
{
    const string LOG_PREFIX = "Client OfflineStateChecker ";

    public void Commit(MSP.Request request, IMessage message, Player newState)
    {
        // This only logs; the request still goes on to the queue. OfflineQueuedCommandHandler
        // avoids the case by waiting until the count of active queries is 0.
        if (requestState.AwaitsStateChange)
            Log.Error(
                $"Offline modifications ({request}) are not allowed because there are active state change query {string.Join(", ", requestState.StateChangeQuery)}"
            );
        // Comes before the state is set and the request is queued, so a rejected request leaves
        // neither behind.
        if (!versionInspector.InspectRequest(request))
            return;
        var cmd = protocol[request].CommandString;
        // Must precede AddRequest, because OfflineClientStateProvider returns the state that was
        // set last; in the other order a request could be paired with the state of an earlier one.
        stateSetter.SetState(newState);
        var stateId = queue.AddRequest(cmd, message, version.Settings.Full);
        if (options.IsDevelopment)
            connection.LogOfflineRequest($"{LOG_PREFIX}OfflineQueueAdd", cmd, stateId, message);
    }

    public void SendOfflineBatch()
    {
        var batch = queue.GetOfflineBatch(server.Settings.validVersions);
        queue.SendRequest(batch);
        if (options.IsDevelopment)
            Log.Info(
                $"{LOG_PREFIX}Offline batch sent: {string.Join(", ", batch.Requests.Select(request => $"{request.Cmd}:{request.NewStateId}"))}"
            );
    }
}
