namespace Engine.Reactive;

/// <summary>Calls its observers at once, in the order in which they subscribed. Changes to the list during an event
/// take effect with the next one: a new observer isn't called yet, and a removed one still is. Subscribing and
/// unsubscribing is safe on any thread.</summary>
public sealed class ReactiveEvent<T> : IObservable<T>
{
    IObserver<T>[] observers = [];
    bool isComplete;

    public void Raise(T value)
    {
        foreach (var observer in observers)
            observer.OnNext(value);
    }

    /// <summary>Ends the event, and tells all observers. Without this call, the event never ends.</summary>
    public void Complete()
    {
        var all = observers;
        observers = [];
        isComplete = true;
        foreach (var observer in all)
            observer.OnCompleted();
    }

    public IDisposable Subscribe(IObserver<T> observer)
    {
        if (isComplete)
            observer.OnCompleted();
        else
            Add(observer);
        return new Subscription(this, observer);
    }

    void Add(IObserver<T> observer)
    {
        IObserver<T>[] before;
        do before = observers;
        while (Interlocked.CompareExchange(ref observers, [.. before, observer], before) != before);
    }

    void Remove(IObserver<T> observer)
    {
        IObserver<T>[] before;
        IObserver<T>[] after;
        do
        {
            before = observers;
            var index = Array.IndexOf(before, observer);
            if (index < 0)
                return;
            after = [.. before[..index], .. before[(index + 1)..]];
        } while (Interlocked.CompareExchange(ref observers, after, before) != before);
    }

    sealed class Subscription(ReactiveEvent<T> source, IObserver<T> observer) : IDisposable
    {
        bool disposed;

        public void Dispose()
        {
            if (disposed)
                return;
            disposed = true;
            source.Remove(observer);
        }
    }
}
