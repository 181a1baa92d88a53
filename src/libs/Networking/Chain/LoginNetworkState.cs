/*
 * Sends the login and waits for the server's answer or the time-out. A subclass can override
 * OnLoginFail and call DoLogin again with extra data instead of failing.
 */
namespace Kestro.Networking;

public class LoginNetworkState(Action<JObject?> sendLogin, float timeoutSeconds) : TCPNetworkState
{
    readonly StateTimer _timer = new();

    protected override void TCPStart(object? data)
    {
        EventListener.addEventListener(ConnectionEvent.LOGIN, OnLoginSuccess);
        EventListener.addEventListener(ConnectionEvent.LOGIN_ERROR, OnLoginFail);
        DoLogin();
    }

    protected void DoLogin(JObject? extraData = null)
    {
        // StateTimer.Start stops a timer that is still running, so a repeated login gets the full
        // time again.
        _timer.Start(timeoutSeconds, () => OnFail("Timeout"));
        sendLogin(extraData);
    }

    void OnLoginSuccess(CallEventArgsBase<ConnectionEvent> e)
    {
        Log.Info($"OnLogin - Guid: {e.Content as string} ");
        OnSuccess(null);
    }

    /// <summary>
    /// Content that isn't a NetworkEvent leaves the reason empty instead of throwing.
    /// </summary>
    protected virtual void OnLoginFail(CallEventArgsBase<ConnectionEvent> e) =>
        OnFail($"Login Failed {(e.Content as NetworkEvent)?.message}");

    protected override void TCPCleanup()
    {
        EventListener.removeEventListener(ConnectionEvent.LOGIN, OnLoginSuccess);
        EventListener.removeEventListener(ConnectionEvent.LOGIN_ERROR, OnLoginFail);
        _timer.Stop();
    }
}
