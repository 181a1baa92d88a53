namespace Kestro.Utils;

/// <summary>What a listener is told: who raised which event, with what.</summary>
public class CallEventArgsBase<T>
{
    public object? Target { get; set; }
    public T? Event { get; set; }
    public object? Content { get; set; }

    public void Setup(T? key, object? content, object? target)
    {
        Event = key;
        Content = content;
        Target = target;
    }

    public CallEventArgsBase<T> SwitchTarget(object? target)
    {
        Target = target;
        return this;
    }
}

public sealed class CallEventArgs : CallEventArgsBase<int>;

public class EventListener<TEvent> : EventListenerBase<CallEventArgsBase<TEvent>, TEvent>
    where TEvent : notnull;

/// <summary>Raises events by key, to those who listen to the key and then to those who listen to all. Listeners may
/// come and go during a call. Each call brings arguments of its own. Main thread only.</summary>
public class EventListenerBase<TArgs, TEvent>
    where TArgs : CallEventArgsBase<TEvent>, new()
    where TEvent : notnull
{
    readonly Dictionary<TEvent, List<Action<TArgs>?>> _subscription = [];
    readonly List<Action<TArgs>?> _anySubscription = [];

    public void addEventListener(TEvent key, Action<TArgs>? listener)
    {
        if (!_subscription.TryGetValue(key, out var listeners))
            _subscription[key] = listeners = [];
        listeners.Add(listener);
    }

    public void addEventListener(TEvent[] keys, Action<TArgs>? listener)
    {
        foreach (var key in keys)
            addEventListener(key, listener);
    }

    public void addAnyListener(Action<TArgs>? listener) => _anySubscription.Add(listener);

    /// <summary>Removes it once, however often it was added.</summary>
    public void removeAnyListener(Action<TArgs>? listener) => _anySubscription.Remove(listener);

    /// <summary>Removes it from the key as often as it was added.</summary>
    public void removeEventListener(TEvent key, Action<TArgs>? listener)
    {
        if (_subscription.TryGetValue(key, out var listeners))
            listeners.RemoveAll(one => Equals(one, listener));
    }

    public void removeEvent(TEvent key) => _subscription.Remove(key);

    public void removeAllEventListener()
    {
        _subscription.Clear();
        _anySubscription.Clear();
    }

    public void callEvent(TEvent key, object? content = null)
    {
        if (_subscription.TryGetValue(key, out var listeners))
            foreach (var listener in listeners.ToArray())
                if (_subscription.TryGetValue(key, out var now) && now.Contains(listener))
                    Invoke(listener, key, content);
        foreach (var listener in _anySubscription.ToArray())
            Invoke(listener, key, content);
    }

    void Invoke(Action<TArgs>? listener, TEvent key, object? content)
    {
        if (listener == null)
            return;
        var args = new TArgs();
        args.Setup(key, content, this);
        listener.InvokeSafe(args);
    }
}
