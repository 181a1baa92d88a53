using Engine.Hosting;
using Engine.Reactive;

namespace Engine.Reactive
{
    /// <summary>An observer without an error handler. Errors of the stream and of the observer itself are logged, and
    /// never reach whoever sent the value. After an error of its own, the observer stays subscribed.</summary>
    sealed class Listener<T>(Action<T>? next, Action? completed) : IObserver<T>
    {
        public void OnNext(T value)
        {
            try
            {
                next?.Invoke(value);
            }
            catch (Exception error) when (!GameHost.IsStrict)
            {
                Log.Once(LogLevel.Exception, $"A subscriber to {typeof(T).Name} failed: {error}");
            }
        }

        public void OnCompleted()
        {
            try
            {
                completed?.Invoke();
            }
            catch (Exception error) when (!GameHost.IsStrict)
            {
                Log.Exception(error, $"A subscriber to {typeof(T).Name} failed at the end.");
            }
        }

        public void OnError(Exception error) =>
            Log.Exception(error, $"A stream of {typeof(T).Name} ended with an error.");
    }
}

namespace Engine
{
    /// <summary>Subscribes without an error handler. The class is in an outer namespace, so that the compiler prefers
    /// it to the reactive package's own methods, which throw an unhandled error at the sender.</summary>
    public static class Subscriptions
    {
        public static IDisposable Subscribe<T>(this IObservable<T> source) =>
            source.Subscribe(new Listener<T>(null, null));

        public static IDisposable Subscribe<T>(this IObservable<T> source, Action<T> next) =>
            source.Subscribe(new Listener<T>(next, null));

        public static IDisposable Subscribe<T>(this IObservable<T> source, Action<T> next, Action completed) =>
            source.Subscribe(new Listener<T>(next, completed));
    }
}
