/*
 * Opens the connection and waits for the first of three outcomes: the connected event, the error
 * event or the time-out. TCPCleanup removes the listeners and the timer whichever came first.
 */
namespace Kestro.Networking;

/// <summary>Connects to the server that the previous state has chosen.</summary>
public sealed class ConnectionNetworkState(Action<string, int> connect, float timeoutSeconds) : TCPNetworkState
{
    readonly StateTimer _timer = new();

    protected override void TCPStart(object? data)
    {
        if (data == null)
        {
            OnFail.InvokeSafe("Balancer is null!");
            return;
        }
        // Data of another type makes the cast throw, which CheckedStateWrapper turns into a
        // failure of this state.
        var server = (BalancerItem)data;
        EventListener.addEventListener(ConnectionEvent.CONNECTION, OnConnected);
        EventListener.addEventListener(ConnectionEvent.CONNECTION_ERROR, OnConnectionFailed);
        _timer.Start(timeoutSeconds, () => OnFail("Timeout"));
        // Called last, so that listeners and timer are ready even if the result is raised during
        // the call.
        connect(server.ip ?? "", server.port);
    }

    void OnConnected(CallEventArgsBase<ConnectionEvent> e)
    {
        Log.Info("OnConnectionSuccess");
        OnSuccess(null);
    }

    void OnConnectionFailed(CallEventArgsBase<ConnectionEvent> e) => OnFail("Connection Failed");

    protected override void TCPCleanup()
    {
        EventListener.removeEventListener(ConnectionEvent.CONNECTION, OnConnected);
        EventListener.removeEventListener(ConnectionEvent.CONNECTION_ERROR, OnConnectionFailed);
        _timer.Stop();
    }
}
