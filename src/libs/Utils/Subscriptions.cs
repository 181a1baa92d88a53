namespace Kestro;

/// <summary>The engine's way to subscribe, for all of the libraries: an error that nobody handles is logged.</summary>
public static class Subscriptions
{
    public static IDisposable Subscribe<T>(this IObservable<T> source) => Engine.Subscriptions.Subscribe(source);

    public static IDisposable Subscribe<T>(this IObservable<T> source, Action<T> next) =>
        Engine.Subscriptions.Subscribe(source, next);

    public static IDisposable Subscribe<T>(this IObservable<T> source, Action<T> next, Action completed) =>
        Engine.Subscriptions.Subscribe(source, next, completed);
}
