using Kestro.Offline.Proto;

namespace Kestro.Offline.Queue;

/// <summary>Every answer to a request that changes the player says how far the server has accepted the queue. This
/// takes that out.</summary>
public sealed class OfflineQueueResponsePreprocessor<TProtocol, TRequest>(
    TProtocol protocol,
    IOfflineRequestQueue offlineRequestQueue,
    TRequest offlineBatchRequest
) : IResponsePreprocessor
    where TProtocol : INetworkRequestsDefinitionContainer<TRequest>
    where TRequest : ServerRequest
{
    public ByteString PreprocessExtensionResponse(string cmd, ByteString load)
    {
        if (!protocol.IsRequestDefined(cmd) || !protocol.GetRequestDefinition(cmd).isStateChanger)
            return load;
        var answer = ResponseAndStateId.Parser.ParseFrom(load);
        if (cmd != protocol[offlineBatchRequest].CommandString)
            offlineRequestQueue.SetIdFromServer(answer.OfflineStateId);
        offlineRequestQueue.RemoveAcceptedRequests(answer.OfflineStateId);
        return answer.Response;
    }
}
