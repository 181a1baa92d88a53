using Kestro.Offline.Proto;

namespace Kestro.Offline.Queue;

/// <summary>Sends batches if the session allows it. A batch that can't be sent is included in the next complete
/// batch.</summary>
public class OfflineRequestSender<TRequest>(
    IOfflineRequestSendCondition sendCondition,
    INetworkRequestsSender<TRequest> sender,
    TRequest offlineBatchRequest,
    Func<float> requestTimeout,
    Func<int, float> calcBatchTimeout
) : IOfflineRequestSender
    where TRequest : ServerRequest
{
    Action<NetworkEvent>? _callback;

    public void SendRequest(OfflineRequestBatch batch, Action<NetworkEvent> onOfflineResponse, bool next = false)
    {
        if (!sendCondition.CanSend())
            return;
        _callback = onOfflineResponse;
        var timeout = requestTimeout() + calcBatchTimeout(batch.Requests.Count);
        sender.send(offlineBatchRequest, batch, onOfflineResponse, batch, timeout, next, useTimeoutInQueue: false);
    }

    /// <summary>Ignores answers that haven't arrived yet.</summary>
    public void Stop()
    {
        if (_callback != null)
            sender.RemoveCallbacks(_callback);
    }
}

public static class OfflineQueueHelper
{
    public static OfflineRequest ToRequest(OfflineRequestData kept) =>
        new()
        {
            NewStateId = kept.RequestID,
            Cmd = kept.Cmd,
            ConfigVersion = kept.VersionFull,
            Data = kept.Binary,
        };

    /// <summary>Returns the additional time-out in seconds. <paramref name="extraTimeout"/> is in milliseconds for each
    /// started group of requests.</summary>
    public static float GetTimeoutForBatchSizeInSeconds(int batchSize, int perRequests, int extraTimeout) =>
        batchSize < 1 ? 0 : extraTimeout * (batchSize / perRequests + 1) / 1000f;
}
