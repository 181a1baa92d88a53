using System.Collections.Concurrent;

namespace Engine.Reactive;

/// <summary>Carries messages between parts of the program that don't know each other, by the type of the
/// message.</summary>
public sealed class MessageBroker
{
    readonly ConcurrentDictionary<Type, object> events = new();

    /// <summary>The broker that the whole program shares.</summary>
    public static MessageBroker Default { get; } = new();

    public void Publish<T>(T message) => EventOf<T>().Raise(message);

    public IObservable<T> Receive<T>() => EventOf<T>();

    ReactiveEvent<T> EventOf<T>() => (ReactiveEvent<T>)events.GetOrAdd(typeof(T), _ => new ReactiveEvent<T>());
}
