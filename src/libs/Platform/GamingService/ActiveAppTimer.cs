/*
 * Forwards the application's pause and resume events to a delta-time timer, so that the wait stops
 * while the game is in the background. GamingService uses it for the login timeout. Dispose must
 * run when the timer is dropped, because the events holder's handlers refer to it until then.
 */
using Kestro.Routines;
using Kestro.Utils;

namespace Kestro.GamingService;

/// <summary>Timer that runs only while the game is visible.</summary>
public sealed class ActiveAppTimer : IDisposable
{
    readonly ActionTimerDeltaTime _timer;
    readonly IApplicationEventsHolder _applicationEventsHolder;
    bool _callbackCancelled;

    public ActiveAppTimer(Action callback, float cooldown, IApplicationEventsHolder applicationEventsHolder)
    {
        _timer = new ActionTimerDeltaTime(callback, cooldown);
        _applicationEventsHolder = applicationEventsHolder;
        applicationEventsHolder.OnApplicationPauseEvent += _timer.Pause;
        applicationEventsHolder.OnApplicationResumeEvent += Resume;
    }

    /// <param name="cancelCallback">Whether the timer stays paused when the player returns to the game.</param>
    public void Pause(bool cancelCallback)
    {
        // Once true, the flag stays true, even after a later call with false. After false alone,
        // the next resume event restarts the timer.
        _callbackCancelled |= cancelCallback;
        _timer.Pause();
    }

    public float GetTimeLeft() => _timer.GetTimeLeft();

    public void SetCooldown(float seconds) => _timer.Cooldown = seconds;

    public void Dispose()
    {
        _applicationEventsHolder.OnApplicationPauseEvent -= _timer.Pause;
        _applicationEventsHolder.OnApplicationResumeEvent -= Resume;
        _timer.Dispose();
    }

    void Resume()
    {
        if (!_callbackCancelled)
            _timer.Resume();
    }
}
