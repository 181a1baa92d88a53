using Kestro.Offline.Queue;

namespace Pexa.Meta.Network;

/// <summary>Starts and stops the offline queue with the connection, and removes the requests that the server has
/// accepted.</summary>
public sealed class OfflineQueueHandler : IDisposable
{
    readonly PexaNetworkChainObserver _observer;
    readonly IOfflineRequestQueue _queue;
    readonly IAppSettings<NetworkSettings.Server> _server;
    readonly IDarkPocketState _darkPocket;
    readonly CompositeDisposable _disposable;

    public OfflineQueueHandler(
        PexaNetworkChainObserver observer,
        IOfflineRequestQueue queue,
        IAppSettings<NetworkSettings.Server> server,
        IDarkPocketState darkPocket
    )
    {
        _observer = observer;
        _queue = queue;
        _server = server;
        _darkPocket = darkPocket;
        _disposable =
        [
            // The requests that are still waiting belong to a player who no longer exists. Their ids would conflict
            // with those of the new player.
            observer.StartCreatePlayer.Subscribe(_ => queue.Clear()),
            observer.PlayerReceived.Subscribe(OnPlayer),
            observer.Connected.Subscribe(_ => Start()),
        ];
        observer.StateEndedWithoutSuccess += Stop;
        darkPocket.Exited += Start;
    }

    public void Dispose()
    {
        _disposable.Dispose();
        _observer.StateEndedWithoutSuccess -= Stop;
        _darkPocket.Exited -= Start;
    }

    void OnPlayer(pexaDTO.ExtendedPlayer player)
    {
        var accepted = player.PrimaryPlayer.OfflineStateId;
        _queue.SetIdFromServer(accepted);
        _queue.RemoveAcceptedRequests(accepted);
    }

    void Start() => _queue.Start(_server.Settings.validVersions);

    void Stop(Type state, NetworkStateError? error) => _queue.Stop();
}
