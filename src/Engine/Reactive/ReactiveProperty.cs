namespace Engine.Reactive;

public interface IReadOnlyReactiveProperty<out T> : IObservable<T>
{
    T Value { get; }
}

/// <summary>An observable value. An observer gets the current value at once, and then each change. Setting an equal
/// value raises nothing. For use on a single thread.</summary>
public class ReactiveProperty<T>(T value = default!) : IReadOnlyReactiveProperty<T>, IDisposable
{
    readonly ReactiveEvent<T> changed = new();
    T value = value;

    public T Value
    {
        get => value;
        set
        {
            if (!EqualityComparer<T>.Default.Equals(value, this.value))
                SetAndTell(value);
        }
    }

    /// <summary>Sets the value, and notifies observers even if it hasn't changed.</summary>
    public void SetAndTell(T value)
    {
        this.value = value;
        changed.Raise(value);
    }

    public IDisposable Subscribe(IObserver<T> observer)
    {
        observer.OnNext(value);
        return changed.Subscribe(observer);
    }

    /// <summary>Ends the stream for all observers. The last value can still be read.</summary>
    public void Dispose() => changed.Complete();
}
