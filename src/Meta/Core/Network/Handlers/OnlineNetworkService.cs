namespace Pexa.Meta.Network;

/// <summary>Base for services that only run while the server can be reached.</summary>
/// <param name="disposeInDarkPocket">Whether the service also pauses during a match.</param>
public abstract class OnlineNetworkService(
    INetworkConnectionStateObserver connectionState,
    IDarkPocketState darkPocketState,
    bool disposeInDarkPocket = false
) : IInitializable, IDisposable
{
    readonly CompositeDisposable _whileOnline = [];
    IDisposable? _subscription;
    bool _isEstablished;

    public virtual void Initialize()
    {
        if (disposeInDarkPocket)
        {
            darkPocketState.Entered += Update;
            darkPocketState.Exited += Update;
        }
        _subscription = connectionState.NetworkEstablishedAsObservable.Subscribe(isEstablished =>
        {
            _isEstablished = isEstablished;
            Update();
        });
    }

    public virtual void Dispose()
    {
        darkPocketState.Entered -= Update;
        darkPocketState.Exited -= Update;
        _subscription?.Dispose();
        _whileOnline.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <param name="disposable">Whatever is added to it is disposed when the connection is lost.</param>
    protected abstract void OnNetworkEstablished(CompositeDisposable disposable);

    void Update()
    {
        _whileOnline.Clear();
        if (_isEstablished && !(disposeInDarkPocket && darkPocketState.IsInside))
            OnNetworkEstablished(_whileOnline);
    }
}
