using System.Collections.Concurrent;

namespace Kestro.Mediator;

/// <summary>Passes a request to its handler. Exceptions of the handler reach the caller.</summary>
public interface IMediator
{
    TResponse Dispatch<TResponse>(IRequest<TResponse> request);

    /// <summary>Creates a stream that executes the request when it is subscribed to.</summary>
    IObservable<TResponse> Dispatch<TResponse>(IQueuedQuery<TResponse> request);
}

public interface IMediatorResolver
{
    object? Resolve(Type contractType);
}

/// <summary>Mediator without a queue; see <see cref="MediatorWithQueue"/>.</summary>
public class Mediator(IMediatorResolver container) : IMediator
{
    static readonly ConcurrentDictionary<Type, Type> RequestHandlers = [];

    public virtual TResponse Dispatch<TResponse>(IRequest<TResponse> request)
    {
        ArgumentNullException.ThrowIfNull(request);
        var contract = RequestHandlers.GetOrAdd(
            request.GetType(),
            static type => typeof(IRequestHandler<,>).MakeGenericType(type, typeof(TResponse))
        );
        if (Resolve(contract) is not IRequestHandlerInternal handler)
            throw new InvalidOperationException($"Nothing handles {request.GetType().Name}.");
        return (TResponse)handler.Handle(request)!;
    }

    public virtual IObservable<TResponse> Dispatch<TResponse>(IQueuedQuery<TResponse> request) =>
        Dispatch((IRequest<IObservable<TResponse>>)request);

    protected virtual object? Resolve(Type handlerType) => container.Resolve(handlerType);
}
