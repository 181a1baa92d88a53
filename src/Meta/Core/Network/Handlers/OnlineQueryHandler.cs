using System.Reactive;
using Google.Protobuf;
using Kestro.Mediator;

namespace Pexa.Meta.Network;

/// <summary>Answers a query with one request to the server, for each subscriber anew. Whatever goes wrong reaches him as an error.</summary>
public abstract class OnlineQueryHandler<T, TResponse, TResult>(
    IARPCExecutor arpcExecutor,
    IARPCErrorHandler defaultErrorHandler
) : AsyncQueryHandler<T, TResult>
    where T : IObservableQuery<TResult>
    where TResponse : class, IMessage
{
    protected abstract MSP.Request Request { get; }

    /// <summary>Without it, a failure of the request completes the stream without a value.</summary>
    protected virtual bool ErrorOnFailure => true;

    protected abstract IMessage GetRequestArgs(T command);

    protected abstract ValidationResult Validate(T command);

    protected abstract TResult HandleQueryResponse(TResponse response, T command);

    /// <summary>Sees every answer first. Errors that the handler expects must not reach the base, which restarts the game for them.</summary>
    protected virtual void ErrorHandle(IRPCResult result, T command) => defaultErrorHandler.Handle(result);

    /// <summary>The request is on its way.</summary>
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

            // The server has done its part whether or not anybody still waits, so the answer is applied in any case.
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

/// <summary>Sends one request and applies its answer to the player. After a failure it completes without a value.</summary>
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
