/*
 * Holds the chain in a pause whose length comes from an ITimeoutManager, which must be handed to
 * Start as its data. Start arms a timer and subscribes to the resume and focus events; whichever
 * comes first ends the wait through OnSuccess, provided CanQuitState allows it. If it doesn't, an
 * expired timer begins a new wait, while a resume or focus event is simply ignored.
 */
namespace Kestro.Networking;

public interface ITimeoutManager
{
    /// <summary>Returns the next waiting time in seconds, which may become longer with each call.</summary>
    float GetTimeout();
}

/// <summary>Waits before the chain starts again. The wait ends early when the player returns to the game.</summary>
public sealed class TimeoutNetworkState(IApplicationEventsHolder applicationEventsHolder, Func<bool>? canQuit = null)
    : NetworkStateBase
{
    const float RECENT_RESUME_DELTA = 0.5f;

    readonly StateTimer _timer = new();
    ITimeoutManager _timeoutManager = null!;
    float _currentTimeout;
    bool _warningShown;

    public bool CanQuitState() => canQuit == null || canQuit();

    public override string ToString() => $"{GetType().Name} ({_currentTimeout} s.)";

    public override void Start(object? data)
    {
        // Start also runs again from OnTimeoutFinished. Without this the handlers would be
        // attached twice, and one resume would call QuitIfPossible twice.
        Cleanup();
        if (applicationEventsHolder.TimeSinceResume() < RECENT_RESUME_DELTA && CanQuitState())
        {
            OnSuccess(null);
            return;
        }
        _timeoutManager =
            data as ITimeoutManager
            ?? throw new ArgumentException(
                "TimeoutNetworkState should only be created from NetworkChain where it passes the timeout in"
            );
        _currentTimeout = _timeoutManager.GetTimeout();
        _timer.Start(_currentTimeout, OnTimeoutFinished);
        applicationEventsHolder.OnApplicationResumeEvent += QuitIfPossible;
        applicationEventsHolder.OnApplicationFocusEvent += OnFocus;
    }

    void OnTimeoutFinished()
    {
        if (CanQuitState())
        {
            OnSuccess(null);
            return;
        }
        if (!_warningShown)
            Log.Warning("Restarting timeout - Cant Quit State");
        _warningShown = true;
        // Passing the same manager satisfies the type check in Start and asks it for a new,
        // possibly longer, waiting time.
        Start(_timeoutManager);
    }

    void OnFocus(bool focused)
    {
        if (focused)
            QuitIfPossible();
    }

    void QuitIfPossible()
    {
        if (!CanQuitState())
            return;
        // Stopped first, so that the timer can't expire later and report success a second time.
        _timer.Stop();
        OnSuccess(null);
    }

    public override void Cleanup()
    {
        _timer.Stop();
        applicationEventsHolder.OnApplicationResumeEvent -= QuitIfPossible;
        applicationEventsHolder.OnApplicationFocusEvent -= OnFocus;
    }

    public override void Stop() { }
}
