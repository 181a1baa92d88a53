using Kestro.Offline.Proto;
using Kestro.Offline.Queue;

namespace Pexa.Meta.Network;

public sealed class OfflineRequestSendCondition(
    INetworkConnectionState connection,
    IDarkPocketState darkPocket,
    IOfflineRequestDarkPocketFilter filter
) : IOfflineRequestSendCondition
{
    public bool CanSend() =>
        connection.IsNetworkEstablished() && (!darkPocket.IsInside || filter.IsOfflineRequestIgnoreDarkPocket());
}

/// <summary>Computes the additional timeout for a large batch, in seconds.</summary>
public sealed class TimeoutForBatchSizeCalculator(IAppSettings<NetworkSettings.Config> config)
{
    public float Calc(int batchSize)
    {
        var extra = config.Settings.OfflineRequestTimeout ?? new OfflineRequestTimeoutInfo();
        return OfflineQueueHelper.GetTimeoutForBatchSizeInSeconds(
            batchSize,
            Math.Max(1, (int)extra.PerRequests),
            extra.ExtraTimeout
        );
    }
}

/// <summary>Sends the batches of the offline queue. If a batch could not be sent, the next one contains all waiting
/// requests, because the server refuses a request if it hasn't seen the one before, and with it the whole
/// queue.</summary>
public sealed class PexaOfflineRequestSender(
    IOfflineRequestSendCondition condition,
    INetworkRequestsSender<MSP.Request> sender,
    ITimeoutHolder timeouts,
    TimeoutForBatchSizeCalculator batchTimeout,
    IUnacceptedRequestStorage waiting
) : IOfflineRequestSender
{
    readonly OfflineRequestSender<MSP.Request> _inner = new(
        condition,
        sender,
        MSP.Request.PROCESS_OFFLINE_BATCH,
        () => timeouts.GetTimeout(MSP.Request.PROCESS_OFFLINE_BATCH),
        batchTimeout.Calc
    );
    bool _hasGap;

    public void SendRequest(OfflineRequestBatch batch, Action<NetworkEvent> onOfflineResponse, bool next = false)
    {
        if (_hasGap)
        {
            batch.Requests.Clear();
            batch.Requests.AddRange(waiting.UnacceptedRequest.Select(OfflineQueueHelper.ToRequest));
        }
        _hasGap = !condition.CanSend();
        _inner.SendRequest(batch, onOfflineResponse, next);
    }

    public void Stop() => _hasGap = true;
}
