using Google.Protobuf;
using CommonError = Kestro.Networking.Proto.RequestErrorCode;

namespace Pexa.Meta.Network;

/// <summary>A step that sends one request. It fails when the request or the connection fails.</summary>
public abstract class RequestNetworkState<T>(
    INetworkRequestsSender<MSP.Request> sender,
    IConnectionRestarter connectionRestarter
) : TCPNetworkState
    where T : class, IMessage
{
    bool _isOver;

    public event Action<T>? OnResultReceived;

    /// <summary>The result of the previous step.</summary>
    protected object? Data { get; private set; }

    protected abstract void Request();

    /// <summary>Returns the data that the next step gets.</summary>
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

    /// <summary>Handles the answer. Cancelled and timed-out requests are marked as handled even after the step has
    /// ended, because the chain itself repeats them.</summary>
    void OnAnswer(NetworkEvent e)
    {
        e.HandleErrors(ClientRequestError.ClientCanceled, ClientRequestError.ClientTimeout);
        if (!_isOver)
            OnRequestFinished(e);
    }
}
