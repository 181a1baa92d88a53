using Kestro.Offline.Queue;
using OfflineError = Kestro.Offline.Proto.RequestErrorCode;

namespace Pexa.Meta.Network;

public interface IUnrecoverableErrorHandler
{
    void Handle();
}

/// <summary>The server won't replay the queue: it is dropped, and the game starts anew from the server's state.</summary>
public sealed class UnrecoverableErrorHandler(
    IOfflineRequestQueue queue,
    IGameRestarter gameRestarter,
    IErrorNotifier<int> errorNotifier
) : IUnrecoverableErrorHandler, IInitializable, IDisposable
{
    readonly SerialDisposable _notice = new();
    bool _isNoticeOpen;

    public void Initialize() => queue.UnrecoverableErrorOccured += OnError;

    public void Handle()
    {
        Log.Info("UnrecoverableError was handled");
        Handle((int)OfflineError.UnrecoverableOfflineRequestError);
    }

    public void Handle(int errorCode)
    {
        queue.Clear();

        // The batches that were sent behind the refused one fail too.
        if (_isNoticeOpen)
            return;
        _isNoticeOpen = true;
        _notice.Disposable = errorNotifier.CreateNotify(errorCode).Subscribe(_ => gameRestarter.Restart(errorCode));
    }

    public void Dispose()
    {
        queue.UnrecoverableErrorOccured -= OnError;
        _notice.Dispose();
    }

    void OnError(int errorCode, string name) => Handle(errorCode);
}
