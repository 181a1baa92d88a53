namespace Engine.Reactive;

public interface IReadOnlyReactiveProperty<out T> : IObservable<T>
{
    T Value { get; }
}

/// <summary>A value to watch: who subscribes gets it at once and then every change, in the order of subscribing. Writing an equal
/// value tells nobody. For one thread.</summary>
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

    /// <summary>Tells the value even when it is the same as before.</summary>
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

    /// <summary>Completes for all who watch. The last value can still be read.</summary>
    public void Dispose() => changed.Complete();
}
