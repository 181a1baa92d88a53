using Google.Protobuf;
using CommonError = Kestro.Networking.Proto.RequestErrorCode;

namespace Pexa.Meta.Network;

/// <summary>A step that is one request. It fails with its request, or with the connection.</summary>
public abstract class RequestNetworkState<T>(
    INetworkRequestsSender<MSP.Request> sender,
    IConnectionRestarter connectionRestarter
) : TCPNetworkState
    where T : class, IMessage
{
    bool _isOver;

    public event Action<T>? OnResultReceived;

    /// <summary>What the step before has left.</summary>
    protected object? Data { get; private set; }

    protected abstract void Request();

    /// <summary>What this step leaves for the next.</summary>
    protected virtual object? DataOf(T result) => null;

    protected virtual void OnCleanup() { }

    protected void SendRequest(MSP.Request command, IMessage message, float? timeout = null) =>
        sender.send(command, message, OnAnswer, timeout: timeout);

    protected virtual void OnRequestFinished(NetworkEvent e)
    {
        if (e.success && e.getExtensible<T>() is { } result)
        {
            OnResultReceived.InvokeSafe(result);
            if (!_isOver)
                OnSuccess(DataOf(result));
            return;
        }
        e.HandleErrors(pexaDTO.RequestErrorCode.InvalidDeviceHw);
        OnFail(e.success ? $"The answer is no {typeof(T).Name}" : e.ErrorCodeAsString());
        if (e.HandleErrors(CommonError.InvalidConfigVersion))
            connectionRestarter.RestartConnection(e.ErrorCodeAsString(), false);
    }

    protected sealed override void TCPStart(object? data)
    {
        Data = data;
        Request();
    }

    protected sealed override void TCPCleanup()
    {
        _isOver = true;
        OnCleanup();
    }

    /// <summary>A lost request is the chain's to repeat, so it is claimed also when the step has ended before it.</summary>
    void OnAnswer(NetworkEvent e)
    {
        e.HandleErrors(ClientRequestError.ClientCanceled, ClientRequestError.ClientTimeout);
        if (!_isOver)
            OnRequestFinished(e);
    }
}
