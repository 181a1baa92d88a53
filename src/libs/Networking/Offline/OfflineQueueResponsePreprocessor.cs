using Kestro.Offline.Proto;

namespace Kestro.Offline.Queue;

/// <summary>Reads from each answer to a state-changing request how many offline requests the server has accepted, and
/// returns the answer without that part.</summary>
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
