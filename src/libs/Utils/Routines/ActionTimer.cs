using Engine.Hosting;
using Kestro.Utils;

namespace Kestro.Routines;

/// <summary>Timer that calls back after each period, at most once a frame, until it is disposed.</summary>
public class ActionTimer : IDisposable
{
    readonly Action _update;
    Action? _callback;
    float _cooldown,
        _timer;
    bool _running = true;

    public ActionTimer(Action? callback, float cooldown, float? initialTime = null)
    {
        _callback = callback;
        _cooldown = cooldown;
        _timer = initialTime ?? cooldown;
        _update = Update;
        Routiner.AddUpdate(_update);
    }

    /// <summary>Length of the period in seconds. The time that has passed in the current period is kept.</summary>
    public float Cooldown
    {
        set
        {
            _timer -= _cooldown - value;
            _cooldown = value;
        }
    }

    public float GetTimeLeft() => _timer;

    public void Pause() => _running = false;

    public void Resume() => _running = true;

    public void Restart()
    {
        _running = true;
        _timer = _cooldown;
    }

    public void Update()
    {
        if (!_running)
            return;
        _timer -= GetTimePeriod();
        if (_timer > 0)
            return;
        Restart();
        _callback.InvokeSafe();
    }

    protected virtual float GetTimePeriod() => GameHost.Current?.Time.UnscaledDelta ?? 0;

    public virtual void Dispose()
    {
        Routiner.RemoveUpdate(_update);
        _callback = null;
        GC.SuppressFinalize(this);
    }
}

/// <summary>Timer that uses game time, or another source of time.</summary>
public sealed class ActionTimerDeltaTime(
    Action? callback,
    float cooldown,
    float? initialTime = null,
    Func<float>? getTime = null
) : ActionTimer(callback, cooldown, initialTime)
{
    static readonly Func<float> BoundedGameTime = () => TimeExtensions.GetBoundStrongDeltaTime(0.1f, 0.1f);

    readonly Func<float> _getTime = getTime ?? BoundedGameTime;

    protected override float GetTimePeriod() => _getTime();
}
