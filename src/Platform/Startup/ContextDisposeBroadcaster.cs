using System.Reactive;
using System.Reactive.Subjects;

namespace Pexa.Platform;

public interface IContextChangeBroadcaster
{
    IObservable<Unit> ContextDisposedAsObservable();
}

/// <summary>Tells that the services of a scene are gone.</summary>
public sealed class ContextDisposeBroadcaster : IContextChangeBroadcaster, IDisposable
{
    readonly Subject<Unit> disposed = new();

    public IObservable<Unit> ContextDisposedAsObservable() => disposed;

    public void ContextDisposed()
    {
        if (!disposed.IsDisposed)
            disposed.OnNext(Unit.Default);
    }

    public void Dispose()
    {
        if (!disposed.IsDisposed)
            disposed.CompleteAndDispose();
    }
}
