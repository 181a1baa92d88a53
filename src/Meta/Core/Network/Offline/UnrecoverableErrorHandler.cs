using Kestro.Offline.Queue;
using OfflineError = Kestro.Offline.Proto.RequestErrorCode;

namespace Pexa.Meta.Network;

public interface IUnrecoverableErrorHandler
{
    void Handle();
}

/// <summary>Handles an offline queue that the server refuses to replay. The queue is deleted, and the game restarts
/// with the server's state.</summary>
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

        // The batches that were sent after the refused one fail too, but the player is only told once.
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
