namespace Pexa.Meta.Network;

/// <summary>The line stands but the server is silent: the player is told, and the game connects anew.</summary>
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
