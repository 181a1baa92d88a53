using System.Reactive;

namespace Pexa.Meta;

/// <summary>Listens to one event of the server until it is disposed, over several connections. It is declared in this
/// namespace so that its name takes precedence over <see cref="System.EventHandler"/>.</summary>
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

    /// <summary>Subscriptions that end when the handler is disposed.</summary>
    protected CompositeDisposable Disposable { get; } = [];

    /// <summary>Fires after each event that was handled.</summary>
    public virtual IObservable<Unit> WaitForResult() => _onEvent;

    public virtual void Dispose()
    {
        Disposable.Dispose();
        _onEvent.Complete();
        GC.SuppressFinalize(this);
    }

    protected virtual void OnEvent(NetworkEvent e) => _onEvent.Raise(Unit.Default);
}
