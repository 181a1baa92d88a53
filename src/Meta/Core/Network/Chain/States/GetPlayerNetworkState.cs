using Kestro.ConfigVersioning;
using Kestro.Logs;
using Kestro.Offline.Proto;
using Kestro.Offline.Queue;
using ExtendedPlayer = pexaDTO.ExtendedPlayer;
using OfflineError = Kestro.Offline.Proto.RequestErrorCode;

namespace Pexa.Meta.Network;

public sealed record GetPlayerData(bool NewGooglePlay, ExtendedPlayer Player);

/// <summary>Sends all offline requests that the server hasn't accepted yet, and loads the player as they are after
/// these requests.</summary>
public sealed class GetPlayerNetworkState(
    INetworkRequestsSender<MSP.Request> sender,
    IConnectionRestarter connectionRestarter,
    IAppSettings<NetworkSettings.Server> server,
    IAppSettings<ConfigVersion> version,
    IOfflineRequestQueue offlineRequestQueue,
    TimeoutForBatchSizeCalculator batchTimeout,
    ITimeoutHolder timeoutHolder,
    IUnrecoverableErrorHandler unrecoverableErrorHandler,
    DeviceInfoLogger deviceInfo
) : RequestNetworkState<ExtendedPlayer>(sender, connectionRestarter)
{
    int _sentCount;

    protected override void Request()
    {
        var batch = offlineRequestQueue.GetOfflineBatch(server.Settings.validVersions);
        _sentCount = batch.Requests.Count;
        var request = new pexaDTO.GetPlayerRequest
        {
            Version = version.Settings.Full,
            OfflineRequestBatch = batch,
            DeviceInfo = deviceInfo.GetLogData().ToString(),
        };
        SendRequest(
            MSP.Request.GET_PLAYER,
            request,
            timeoutHolder.GetTimeout(MSP.Request.GET_PLAYER) + batchTimeout.Calc(batch.CalculateSize())
        );
    }

    protected override void OnRequestFinished(NetworkEvent e)
    {
        // The menus stay usable while the game reconnects, so there may be new offline requests. The loaded player
        // doesn't include them and would undo them on the screen, so the player is loaded again.
        if (e.success && offlineRequestQueue.Size() > _sentCount)
        {
            Request();
            return;
        }
        if (e.HandleErrors(OfflineError.UnrecoverableOfflineRequestError))
            unrecoverableErrorHandler.Handle();
        e.HandleErrors(OfflineError.RecoverableOfflineRequestError);
        base.OnRequestFinished(e);
    }

    protected override object DataOf(ExtendedPlayer result) => new GetPlayerData(Data is true, result);
}
