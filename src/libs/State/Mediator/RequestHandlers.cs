using System.Reactive;
using System.Reactive.Linq;

namespace Kestro.Mediator;

public interface IRequestHandler<in TRequest, out TResponse>
    where TRequest : IRequest<TResponse>
{
    TResponse Handle(TRequest request);
}

/// <summary>Entry point for the mediator, which knows the type of a request only at run time.</summary>
public interface IRequestHandlerInternal
{
    object? Handle(object requestBase);
}

/// <summary>Marks handlers of which the container keeps one instance for all requests. Other handlers are created for
/// each request.</summary>
[AttributeUsage(AttributeTargets.Class)]
public class CachedQueryAttribute : Attribute;

public abstract class AbstractRequestHandler<TRequest, TResponse>
    : IRequestHandler<TRequest, TResponse>,
        IRequestHandlerInternal
    where TRequest : IRequest<TResponse>
{
    public abstract TResponse Handle(TRequest request);

    object? IRequestHandlerInternal.Handle(object requestBase) => Handle((TRequest)requestBase);
}

public abstract class QueryHandler<TRequest, TResponse> : AbstractRequestHandler<TRequest, TResponse>
    where TRequest : IRequest<TResponse>;

public abstract class CommandHandler<TRequest, TResponse> : AbstractRequestHandler<TRequest, TResponse>
    where TRequest : IRequest<TResponse>;

public abstract class AsyncQueryHandler<TRequest, TResult> : AbstractRequestHandler<TRequest, IObservable<TResult>>
    where TRequest : IObservableQuery<TResult>
{
    public override IObservable<TResult> Handle(TRequest request) =>
        Observable.Create<TResult>(observer => Handle(observer, request));

    /// <summary>Runs for each subscriber. The returned object is disposed when they unsubscribe.</summary>
    protected abstract IDisposable Handle(IObserver<TResult> observer, TRequest command);
}

public abstract class AsyncCommandHandler<TRequest> : AbstractRequestHandler<TRequest, IObservable<Unit>>
    where TRequest : IRequest<IObservable<Unit>>
{
    public override IObservable<Unit> Handle(TRequest request) =>
        Observable.Create<Unit>(observer => Handle(observer, request));

    /// <summary>Runs for each subscriber. The returned object is disposed when they unsubscribe.</summary>
    protected abstract IDisposable Handle(IObserver<Unit> observer, TRequest command);
}

/// <summary>Computes each answer once and caches it, even if it is null.</summary>
[CachedQuery]
public abstract class CachedIdQueryHandler<TRequest, TRequestValue, TResponse> : QueryHandler<TRequest, TResponse>
    where TRequest : ICachedIdQuery<TResponse, TRequestValue>
    where TRequestValue : notnull
{
    readonly Dictionary<TRequestValue, TResponse> _cached = [];

    public override TResponse Handle(TRequest request) =>
        _cached.TryGetValue(request.Value, out var known) ? known : _cached[request.Value] = OnHandle(request);

    protected abstract TResponse OnHandle(TRequest request);
}
