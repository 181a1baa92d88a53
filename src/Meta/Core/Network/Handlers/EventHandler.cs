using System.Reactive;

namespace Pexa.Meta;

/// <summary>Listens to one event of the server until it is disposed, over all connections. It stands this high so that it comes before
/// the system's delegate of the same name.</summary>
public abstract class EventHandler : IDisposable
{
    readonly ReactiveEvent<Unit> _onEvent = new();

    protected EventHandler(INetworkEventsBroadcaster<MSP.Event> eventsBroadcaster, MSP.Event eventType)
    {
        eventsBroadcaster.addEventListener(eventType, OnEvent);
        Disposable.Add(
            System.Reactive.Disposables.Disposable.Create(() =>
                eventsBroadcaster.removeEventListener(eventType, OnEvent)
            )
        );
    }

    /// <summary>Ends with the handler.</summary>
    protected CompositeDisposable Disposable { get; } = [];

    /// <summary>Tells of each event that was handled.</summary>
    public virtual IObservable<Unit> WaitForResult() => _onEvent;

    public virtual void Dispose()
    {
        Disposable.Dispose();
        _onEvent.Complete();
        GC.SuppressFinalize(this);
    }

    protected virtual void OnEvent(NetworkEvent e) => _onEvent.Raise(Unit.Default);
}
