using System.Reactive;

namespace Kestro.Mediator;

/// <summary>Something to ask or to do, for the one handler of its class.</summary>
public interface IRequest<out TResult>;

public interface IQuery<out TResult> : IRequest<TResult>;

public interface ICommand : IQuery<Unit>;

/// <summary>Its work begins when the stream is subscribed to, and anew for each subscriber.</summary>
public interface IObservableQuery<out TResult> : IQuery<IObservable<TResult>>;

public interface IObservableCommand : IObservableQuery<Unit>;

/// <summary>Never runs beside another queued request. One that waits for a queued request of its own waits for
/// ever.</summary>
public interface IQueuedQuery<out TResult> : IObservableQuery<TResult>;

public interface IQueuedCommand : IQueuedQuery<Unit>, IObservableCommand;

public interface ICachedIdQuery<out TResult, out TValue> : IQuery<TResult>
{
    /// <summary>Queries with equal values have the same answer.</summary>
    TValue Value { get; }
}
