namespace Kestro.Networking;

public interface INetworkEventsBroadcaster<TEvent>
    where TEvent : ServerEvent
{
    void addEventListener(TEvent e, Action<NetworkEvent> callback);
    void removeEventListener(TEvent e, Action<NetworkEvent> callback);
}

/// <summary>Passes events to the listeners of their command, in the order in which these were added. Changes of the
/// listeners during a call take effect at the next one.</summary>
public class NetworkEventListner
{
    readonly Dictionary<string, List<Action<NetworkEvent>>> _listeners = [];

    public virtual void CallEvent(NetworkEvent e)
    {
        if (!_listeners.TryGetValue(e.cmd, out var callbacks))
            return;
        foreach (var callback in callbacks.ToArray())
            callback.InvokeSafe(e);
    }

    public virtual void AddEventListener(string name, Action<NetworkEvent> callback)
    {
        if (!_listeners.TryGetValue(name, out var callbacks))
            _listeners[name] = callbacks = [];
        callbacks.Add(callback);
    }

    public virtual void RemoveEventListener(string name, Action<NetworkEvent> callback)
    {
        if (_listeners.TryGetValue(name, out var callbacks))
            callbacks.Remove(callback);
    }

    public virtual void RemoveAllEventListener() => _listeners.Clear();
}
