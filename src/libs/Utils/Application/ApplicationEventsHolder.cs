using Engine.Hosting;
using Engine.Scenes;

namespace Kestro.Utils;

public interface IApplicationEventsHolder
{
    event Action<bool>? OnApplicationFocusEvent;
    event Action? OnApplicationPauseEvent;
    event Action? OnApplicationResumeEvent;
    event Action? OnApplicationQuitEvent;

    /// <summary>Seconds of game time since the player returned to the game; null if they haven't left it yet.</summary>
    float? TimeSinceResume();
}

/// <summary>Reports when the player leaves the game, returns to it and quits.</summary>
public sealed class ApplicationEventsHolder : SceneBehaviour, IApplicationEventsHolder
{
    GameHost _host = null!;
    double? _lastResumeTime;

    public event Action<bool>? OnApplicationFocusEvent;
    public event Action? OnApplicationPauseEvent,
        OnApplicationResumeEvent,
        OnApplicationQuitEvent;

    public float? TimeSinceResume() => (float?)(_host.Time.Elapsed - _lastResumeTime);

    protected override void OnAwake()
    {
        _host = GameHost.Current!;
        _host.App.FocusChanged += Focus;
        _host.App.PauseChanged += Pause;
        _host.App.Quitting += Quit;
    }

    protected override void OnDestroyed()
    {
        _host.App.FocusChanged -= Focus;
        _host.App.PauseChanged -= Pause;
        _host.App.Quitting -= Quit;
    }

    void Focus(bool focused) => OnApplicationFocusEvent.InvokeSafe(focused);

    void Quit() => OnApplicationQuitEvent.InvokeSafe();

    void Pause(bool paused)
    {
        if (!paused)
            _lastResumeTime = _host.Time.Elapsed;
        (paused ? OnApplicationPauseEvent : OnApplicationResumeEvent).InvokeSafe();
    }
}

/// <summary>Stand-in for services that run outside of a scene. It never raises an event.</summary>
public sealed class MockApplicationEventsHolder : IApplicationEventsHolder
{
    public event Action<bool>? OnApplicationFocusEvent
    {
        add { }
        remove { }
    }
    public event Action? OnApplicationPauseEvent
    {
        add { }
        remove { }
    }
    public event Action? OnApplicationResumeEvent
    {
        add { }
        remove { }
    }
    public event Action? OnApplicationQuitEvent
    {
        add { }
        remove { }
    }

    public float? TimeSinceResume() => null;
}
