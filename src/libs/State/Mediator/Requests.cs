using System.Reactive;

namespace Kestro.Mediator;

/// <summary>Query or command that is handled by the one handler for its type.</summary>
public interface IRequest<out TResult>;

public interface IQuery<out TResult> : IRequest<TResult>;

public interface ICommand : IQuery<Unit>;

/// <summary>Request that is executed when its stream is subscribed to, once for each subscriber.</summary>
public interface IObservableQuery<out TResult> : IQuery<IObservable<TResult>>;

public interface IObservableCommand : IObservableQuery<Unit>;

/// <summary>Request that never runs at the same time as another queued request. It must not wait for a queued request
/// itself, or both would wait forever.</summary>
public interface IQueuedQuery<out TResult> : IObservableQuery<TResult>;

public interface IQueuedCommand : IQueuedQuery<Unit>, IObservableCommand;

public interface ICachedIdQuery<out TResult, out TValue> : IQuery<TResult>
{
    /// <summary>Key of the cached answer; queries with equal values have the same answer.</summary>
    TValue Value { get; }
}
