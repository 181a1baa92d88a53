using System.Reactive;
using Google.Protobuf;
using Kestro.Mediator;

namespace Pexa.Meta.Network;

/// <summary>Answers a query by a request to the server. Each subscription sends a new request. All failures reach the
/// subscriber as an error.</summary>
public abstract class OnlineQueryHandler<T, TResponse, TResult>(
    IARPCExecutor arpcExecutor,
    IARPCErrorHandler defaultErrorHandler
) : AsyncQueryHandler<T, TResult>
    where T : IObservableQuery<TResult>
    where TResponse : class, IMessage
{
    protected abstract MSP.Request Request { get; }

    /// <summary>Whether a failed request gives an error. If not, the stream completes without a value.</summary>
    protected virtual bool ErrorOnFailure => true;

    protected abstract IMessage GetRequestArgs(T command);

    protected abstract ValidationResult Validate(T command);

    protected abstract TResult HandleQueryResponse(TResponse response, T command);

    /// <summary>Is called for every answer before anything else, also for successful ones. A handler must deal with
    /// expected errors here and not pass them to the base, which would restart the game.</summary>
    protected virtual void ErrorHandle(IRPCResult result, T command) => defaultErrorHandler.Handle(result);

    /// <summary>Is called once the request has been sent.</summary>
    protected virtual void ValidatedHandle(T command) { }

    protected override IDisposable Handle(IObserver<TResult> observer, T command)
    {
        try
        {
            if (Validate(command) is { Success: false } refusal)
                throw new InvalidOperationException(refusal.ErrorMsg);
            var request = arpcExecutor.Execute<TResponse>(Request, GetRequestArgs(command));
            request.OverrideErrorHandler(result => OnResult(result, observer, command));
            ValidatedHandle(command);

            // The answer is applied even if nobody waits for it any more, because the server has already made the
            // change.
            request.Select(response => HandleQueryResponse(response, command)).Subscribe(observer);
        }
        catch (Exception error)
        {
            observer.OnError(error);
        }
        return Disposable.Empty;
    }

    void OnResult(IRPCResult result, IObserver<TResult> observer, T command)
    {
        try
        {
            ErrorHandle(result, command);
        }
        catch (Exception error)
        {
            observer.OnError(error);
            return;
        }
        if (ErrorOnFailure && !result.Success)
            observer.OnError(new RequestRefusedException(result.ErrorCodeAsString));
    }
}

/// <summary>Sends a request and applies its answer to the player. If the request fails, the stream completes without a
/// value.</summary>
public abstract class OnlineCommandHandler<T, TResponse>(
    IARPCExecutor arpcExecutor,
    IARPCErrorHandler defaultErrorHandler
) : OnlineQueryHandler<T, TResponse, Unit>(arpcExecutor, defaultErrorHandler)
    where T : IObservableQuery<Unit>
    where TResponse : class, IMessage
{
    protected override bool ErrorOnFailure => false;

    protected abstract void HandleResponse(TResponse response, T command);

    protected sealed override Unit HandleQueryResponse(TResponse response, T command)
    {
        HandleResponse(response, command);
        return Unit.Default;
    }
}
