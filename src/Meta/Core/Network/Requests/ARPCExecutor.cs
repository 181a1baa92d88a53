using Google.Protobuf;
using Kestro.Offline.Queue;
using CommonError = Kestro.Networking.Proto.RequestErrorCode;

namespace Pexa.Meta.Network;

/// <summary>A request to the server. It gives the answer and completes; after a failure it completes without a value.
/// Nothing happens before the next frame.</summary>
public interface IARPCExecutorReadOnlyRequest<out T> : IObservable<T>
{
    /// <summary>Replaces the default error handler. The handler is called for every answer before the subscribers, also
    /// for successful ones.</summary>
    void OverrideErrorHandler(Action<IRPCResult> handler);
}

public interface IARPCExecutor
{
    /// <summary>Sends a request. Offline requests that the server hasn't accepted yet are sent before it.</summary>
    IARPCExecutorReadOnlyRequest<T> Execute<T>(MSP.Request cmd, IMessage data)
        where T : class, IMessage;
}

public sealed class ARPCExecutor(
    INetworkRequestsSender<MSP.Request> networkRequestsSender,
    IARPCErrorHandler defaultErrorHandler,
    IUnacceptedRequestStorage unacceptedRequestStorage,
    IOfflineRequestDarkPocketFilter offlineRequestFilter,
    IOfflineModificationCommitter offlineModificationCommitter,
    INetworkEventFactory networkEventFactory
) : IARPCExecutor
{
    public IARPCExecutorReadOnlyRequest<T> Execute<T>(MSP.Request cmd, IMessage data)
        where T : class, IMessage
    {
        var request = new ARPCExecutorRequest<T>(defaultErrorHandler.Handle);
        if (unacceptedRequestStorage.UnacceptedRequest.Count > 0)
        {
            offlineRequestFilter.AddPendingRequests(cmd);
            offlineModificationCommitter.SendOfflineBatch();
        }
        networkRequestsSender.send(cmd, data, e => request.Finish(Checked<T>(e)));
        return request;
    }

    /// <summary>Turns an answer of an unexpected type into a failure, so that the commands that wait for it can
    /// continue.</summary>
    NetworkEvent Checked<T>(NetworkEvent e) =>
        !e.success || e.extensible is T
            ? e
            : networkEventFactory.Create(
                null,
                (int)CommonError.Error,
                $"the answer is no {typeof(T).Name}",
                e.requestID,
                e.data,
                e.commandDefinition
            );

    sealed class ARPCExecutorRequest<T>(Action<IRPCResult> errorHandler) : IARPCExecutorReadOnlyRequest<T>
        where T : class, IMessage
    {
        readonly ReactiveEvent<T> _answer = new();
        Action<IRPCResult> _errorHandler = errorHandler;

        public void OverrideErrorHandler(Action<IRPCResult> handler) => _errorHandler = handler;

        public IDisposable Subscribe(IObserver<T> observer) => _answer.Subscribe(observer);

        public void Finish(NetworkEvent e)
        {
            _errorHandler.InvokeSafe(new RPCResult(e));
            if (e.success)
                _answer.Raise(e.getExtensible<T>()!);
            _answer.Complete();
        }
    }
}
