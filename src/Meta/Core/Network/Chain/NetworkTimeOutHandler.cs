namespace Pexa.Meta.Network;

/// <summary>Handles failures of the network chain. The first failure is only logged. After a second one in a row, the
/// player is told and the game restarts.</summary>
public sealed class NetworkTimeOutHandler(
    PexaNetworkChainObserver observer,
    PexaNetworkChain networkChain,
    IDarkPocketState darkPocket,
    IErrorNotifier<int> errorNotifier,
    IGameRestarter gameRestarter
) : IInitializable, IDisposable
{
    readonly CompositeDisposable _disposable = [];
    bool _reconnectionAttempt;
    bool _isNoticeOpen;

    public void Initialize()
    {
        _disposable.Add(observer.OnTimeOutEvent.Subscribe(_ => OnTimeOut()));
        _disposable.Add(observer.Connected.Subscribe(_ => _reconnectionAttempt = false));
    }

    public void Dispose() => _disposable.Dispose();

    void OnTimeOut()
    {
        if (darkPocket.IsInside)
            Log.Warning("Lost network connection in DarkPocket");
        else if (!_reconnectionAttempt)
        {
            Log.Warning("Timeout reconnection attempt");
            _reconnectionAttempt = true;
        }
        else if (!_isNoticeOpen)
        {
            _isNoticeOpen = true;
            _disposable.Add(
                errorNotifier
                    .CreateNotify((int)ClientRequestError.ClientTimeout)
                    .Subscribe(_ => gameRestarter.Restart("Connection time out"))
            );
            networkChain.StopChain();
        }
    }
}
