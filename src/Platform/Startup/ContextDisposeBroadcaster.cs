/*
 * Passes the end of a scene's services on to subscribers as an event without data. Dispose
 * completes the stream, so ContextDisposed must be called before it.
 */
using System.Reactive;
using System.Reactive.Subjects;

namespace Pexa.Platform;

public interface IContextChangeBroadcaster
{
    IObservable<Unit> ContextDisposedAsObservable();
}

/// <summary>Reports that the services of a scene were disposed.</summary>
public sealed class ContextDisposeBroadcaster : IContextChangeBroadcaster, IDisposable
{
    readonly Subject<Unit> _disposed = new();

    public IObservable<Unit> ContextDisposedAsObservable() => _disposed;

    public void ContextDisposed()
    {
        // OnNext on a disposed subject would throw.
        if (!_disposed.IsDisposed)
            _disposed.OnNext(Unit.Default);
    }

    public void Dispose()
    {
        if (!_disposed.IsDisposed)
            _disposed.CompleteAndDispose();
    }
}
