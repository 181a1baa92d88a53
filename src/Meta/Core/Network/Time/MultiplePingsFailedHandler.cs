namespace Pexa.Meta.Network;

/// <summary>Handles a server that no longer answers although the connection exists: it tells the player and
/// reconnects.</summary>
public sealed class MultiplePingsFailedHandler(
    IPingManager pingManager,
    IErrorNotifier<int> errorNotifier,
    IConnectionRestarter restarter
) : IInitializable, IDisposable
{
    readonly CompositeDisposable _notices = [];

    public void Initialize() => pingManager.OnMultiplePingsFailed += OnFailed;

    public void Dispose()
    {
        pingManager.OnMultiplePingsFailed -= OnFailed;
        _notices.Dispose();
    }

    void OnFailed() =>
        _notices.Add(
            errorNotifier
                .CreateNotify((int)ClientRequestError.ClientTimeout)
                .Subscribe(_ => restarter.RestartConnection("Multiple Pings failed", true))
        );
}
