using Engine.Hosting;
using Engine.Reactive;

namespace Kestro.GameMessages;

using Engine;

public interface IGameMessage
{
    bool IsEmpty();
}

public interface IGameMessageListener
{
    void OnMessage(IGameMessage message);
}

/// <summary>Listener for one type of message. It registers itself when it is created, and its owner must remove
/// it.</summary>
public abstract class SpecificGameMessageListener<T> : IGameMessageListener
    where T : class, IGameMessage
{
    protected SpecificGameMessageListener() => GameMessenger.AddListener(this);

    public void OnMessage(IGameMessage message)
    {
        if (message is T specific)
            OnSpecificMessage(specific);
    }

    protected abstract void OnSpecificMessage(T message);
}

/// <summary>Message bus that passes each message to all listeners, in the order in which they were added. Messages are
/// dropped until <see cref="Initialize"/> is called. Use it on the main thread only.</summary>
public sealed class GameMessenger
{
    [ThreadStatic]
    static GameMessenger? _instance;

    readonly LazyList<IGameMessageListener> _listeners = new();
    readonly Queue<IGameMessage> _messages = [];
    readonly IDisposable _disposable;

    GameMessenger() => _disposable = Streams.EveryFrame.Subscribe(_ => CheckMessages());

    /// <summary>Creates a new, empty bus that replaces the earlier one.</summary>
    public static void Initialize()
    {
        _instance?._listeners.Clear();
        _instance?._messages.Clear();
        _instance?._disposable.Dispose();
        _instance = new GameMessenger();
    }

    public static void AddListener(IGameMessageListener listener) =>
        (_instance ?? throw new InvalidOperationException("The message bus isn't initialised."))._listeners.Add(
            listener
        );

    /// <summary>Removes a listener. It still receives the message that is currently being delivered.</summary>
    public static void RemoveListener(IGameMessageListener listener) => _instance?._listeners.Remove(listener);

    /// <summary>Sends a message, which is delivered at the start of the next frame.</summary>
    public static void SendMessage(IGameMessage message) => _instance?._messages.Enqueue(message);

    public static void SendMessageInstantly(IGameMessage message) => _instance?.Process(message);

    void CheckMessages()
    {
        while (_messages.TryDequeue(out var message))
            Process(message);
    }

    void Process(IGameMessage message)
    {
        var listeners = _listeners.Get();
        for (var i = 0; i < listeners.Count; i++)
            try
            {
                listeners[i].OnMessage(message);
            }
            catch (Exception error)
            {
                Log.Exception(error);
            }
    }
}
