namespace Kestro.Utils;

/// <summary>Arguments of an event: its key, its content, and the object that raised it.</summary>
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

/// <summary>Raises events by key. Listeners of that key are called first, then those that listen to all events.
/// Listeners may be added and removed during a call. Each call creates new arguments. Use it on the main thread
/// only.</summary>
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

    /// <summary>Removes a listener once, even if it was added several times.</summary>
    public void removeAnyListener(Action<TArgs>? listener) => _anySubscription.Remove(listener);

    /// <summary>Removes all entries of a listener from the key.</summary>
    public void removeEventListener(TEvent key, Action<TArgs>? listener)
    {
        if (_subscription.TryGetValue(key, out var listeners))
            listeners.RemoveAll(other => Equals(other, listener));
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
                if (_subscription.TryGetValue(key, out var current) && current.Contains(listener))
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
