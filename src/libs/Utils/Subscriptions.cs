namespace Kestro;

/// <summary>Makes the engine's Subscribe methods available in all libraries. They log exceptions that nobody
/// handles.</summary>
public static class Subscriptions
{
    public static IDisposable Subscribe<T>(this IObservable<T> source) => Engine.Subscriptions.Subscribe(source);

    public static IDisposable Subscribe<T>(this IObservable<T> source, Action<T> next) =>
        Engine.Subscriptions.Subscribe(source, next);

    public static IDisposable Subscribe<T>(this IObservable<T> source, Action<T> next, Action completed) =>
        Engine.Subscriptions.Subscribe(source, next, completed);
}
