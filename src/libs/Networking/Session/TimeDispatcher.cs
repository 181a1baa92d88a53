using Engine.Scenes;
using Kestro.Routines;

namespace Kestro.Networking;

/// <summary>Calls back when the server's clock reaches a given time, unless the callback belongs to a destroyed scene
/// object.</summary>
public class TimeDispatcher : IDisposable
{
    readonly record struct Entry(long Due, Action<object?> Action, object? Data);

    readonly List<Entry> _delegates = [];
    readonly Action _update;
    IServerTimeProvider _timeProvider = null!;

    public TimeDispatcher() => _update = OnUpdate;

    public void Start(IServerTimeProvider timeProvider)
    {
        _timeProvider = timeProvider;
        Routiner.AddUpdate(_update);
    }

    /// <summary>Calls an action at a time in milliseconds since 1970. An action may be registered several
    /// times.</summary>
    public void CallDelegateAt(long timestamp, Action<object?> action, object? data = null) =>
        _delegates.Add(new(timestamp, action, data));

    public void CallDelegateAt(DateTime timestamp, Action<object?> action, object? data = null) =>
        CallDelegateAt((long)(timestamp.ToUniversalTime() - DateTime.UnixEpoch).TotalMilliseconds, action, data);

    public void CallOnceAt(long timestamp, Action<object?> action, object? data = null)
    {
        RemoveAction(action);
        CallDelegateAt(timestamp, action, data);
    }

    /// <summary>Removes the first registration of an action.</summary>
    public virtual void RemoveAction(Action<object?> action)
    {
        var index = _delegates.FindIndex(entry => entry.Action == action);
        if (index >= 0)
            _delegates.RemoveAt(index);
    }

    /// <summary>Runs the actions that are due, the latest registration first. Actions that are registered meanwhile are
    /// checked from the next frame on.</summary>
    void OnUpdate()
    {
        if (_delegates.Count == 0)
            return;
        var now = _timeProvider.CurrentServerTimeMs();
        for (var i = _delegates.Count - 1; i >= 0; i--)
        {
            if (i >= _delegates.Count || _delegates[i].Due > now)
                continue;
            var entry = _delegates[i];
            _delegates.RemoveAt(i);
            if (entry.Action.Target is not SceneBehaviour { IsDestroyed: true })
                entry.Action.InvokeSafe(entry.Data);
        }
    }

    public virtual void Dispose()
    {
        Routiner.RemoveUpdate(_update);
        _delegates.Clear();
        GC.SuppressFinalize(this);
    }
}
