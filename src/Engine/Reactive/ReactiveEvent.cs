namespace Engine.Reactive;

/// <summary>Calls its handlers at once, in the order in which they subscribed. Who they are is settled when the event starts:
/// one that comes during it waits for the next, one that goes during it is still called. Never completes.</summary>
public sealed class ReactiveEvent<T> : IObservable<T>
{
    IObserver<T>[] observers = [];

    public void Raise(T value)
    {
        foreach (var observer in observers) observer.OnNext(value);
    }

    public IDisposable Subscribe(IObserver<T> observer)
    {
        observers = [.. observers, observer];
        return new Subscription(this, observer);
    }

    sealed class Subscription(ReactiveEvent<T> source, IObserver<T> observer) : IDisposable
    {
        bool disposed;

        public void Dispose()
        {
            if (disposed) return;
            disposed = true;
            var index = Array.IndexOf(source.observers, observer);
            source.observers = [.. source.observers[..index], .. source.observers[(index + 1)..]];
        }
    }
}
