/*
 * Keeps a chain of pings running, in which each answer schedules the next ping. StartPing sends
 * the first one, onPingResponse evaluates the answer and starts a delayed routine, and that
 * routine calls SendPing again. A good answer sets the round trip and the clock in SyncWatch,
 * while a bad one raises the failure count. Init must run before StartPing, because it supplies
 * the request, the sender and the settings.
 */
using Kestro.Routines;

namespace Kestro.Networking;

/// <summary>Sends regular pings in a session. They measure the round trip, synchronise the server's clock, and detect
/// when the server stops answering. The sender must bypass the request queue, which may be waiting for a
/// ping.</summary>
public class PingManagerCommon<T> : IPingManager
    where T : ServerRequest
{
    readonly IApplicationEventsHolder _applicationEventsHolder;
    T _request = null!;
    INetworkRequestsSender<T> _networkRequestsSender = null!;
    PingInfo _pingInfo = null!;
    Routine? _delayPingCor;
    /// <summary>
    /// _failedPings counts failures since the last success, start or report. _lastPing is a round
    /// trip in milliseconds, or -1 until a ping succeeds.
    /// </summary>
    int _failedPings,
        _lastPing = -1;
    bool _running;

    public PingManagerCommon(
        ISyncWatchPersistentStorage persistentStorage,
        IApplicationEventsHolder applicationEventsHolder
    )
    {
        _applicationEventsHolder = applicationEventsHolder;
        SyncWatch = new SyncWatch(persistentStorage);
    }

    public event Action<bool>? OnPingFinished;

    /// <summary>Raised when as many pings in a row have failed as the settings allow.</summary>
    public event Action? OnMultiplePingsFailed;

    public bool PingInProcess { get; private set; }
    public SyncWatch SyncWatch { get; }

    public void Init(T request, INetworkRequestsSender<T> sender, PingInfo pingInfo)
    {
        _request = request;
        _networkRequestsSender = sender;
        _pingInfo = pingInfo;
        addListeners();
    }

    protected virtual void addListeners()
    {
        // Unsubscribing first keeps a repeated Init from registering the handler twice, which
        // would restart the pings twice per resume.
        removeEventListeners();
        _applicationEventsHolder.OnApplicationResumeEvent += OnApplicationResume;
    }

    protected virtual void removeEventListeners() =>
        _applicationEventsHolder.OnApplicationResumeEvent -= OnApplicationResume;

    public virtual void StartPing()
    {
        StopPing();
        _running = true;
        SendPing(null);
    }

    public virtual void StopPing()
    {
        _lastPing = -1;
        _running = false;
        _failedPings = 0;
        PingInProcess = false;
        // The sender is still null if the pings are stopped before Init.
        _networkRequestsSender?.RemoveCallbacks(onPingResponse);
        StopDelayedPing();
    }

    public virtual void ForceSendPing(float? timeoutSeconds = null)
    {
        Log.Warning("Forcing a ping");
        SendPing(timeoutSeconds);
    }

    public virtual Timestamp? getCurrentServerTime(bool strict = false) => SyncWatch.GetApproximatedTime(strict);

    public virtual int getPing() => _lastPing;

    public long getCurrentLocalTime() => DateTimeUtils.GetLocalUtcMS();

    protected virtual IMessage CreatePingMessage() => new Timestamp { Value = getCurrentLocalTime() };

    void SendPing(float? timeoutSeconds)
    {
        // Besides cancelling a waiting ping, this clears _delayPingCor. Without that, the ??= in
        // onPingResponse would find the old routine and the chain would end.
        StopDelayedPing();
        PingInProcess = true;
        _networkRequestsSender.send(_request, CreatePingMessage(), onPingResponse, timeout: timeoutSeconds);
    }

    void onPingResponse(NetworkEvent e)
    {
        e.HandleErrors(ClientRequestError.ClientTimeout, ClientRequestError.ClientCanceled);
        PingInProcess = false;
        OnPingFinished.InvokeSafe(e.success);
        // Checked after the event, because a listener may have stopped the pings. A ping forced
        // while stopped raises the event but leaves clock and counters alone.
        if (!_running)
            return;
        // A successful answer that lacks either timestamp counts as a failure here.
        if (e.success && e.getExtensible<PingResponse>() is { ClientTimestamp: { } sent, ServerTimestamp: { } server })
        {
            // Sent at 1000 and answered at 1080 by the local clock gives 80.
            _lastPing = (int)(getCurrentLocalTime() - sent.Value);
            SyncWatch.LastOriginTime = server.Value;
            _failedPings = 0;
        }
        else
            incrementFailedPings();

        // A listener may have stopped the pings or sent one itself.
        if (_running && !PingInProcess)
            _delayPingCor ??= Routiner.GoDelayed(() => SendPing(null), _pingInfo.Delay / 1000);
    }

    void incrementFailedPings()
    {
        // With FailAttempts at 3, two failures return here; the third resets the count and raises
        // the event.
        if (++_failedPings < _pingInfo.FailAttempts)
            return;
        _failedPings = 0;
        OnMultiplePingsFailed.InvokeSafe();
    }

    void StopDelayedPing()
    {
        Routiner.Stop(_delayPingCor);
        _delayPingCor = null;
    }

    /// <summary>Starts the pings again, since the old results are outdated after a pause.</summary>
    void OnApplicationResume()
    {
        if (_running)
            StartPing();
    }
}
