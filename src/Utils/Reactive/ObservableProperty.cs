using Engine.Reactive;

namespace Pexa.Utils.Reactive;

public interface IReadOnlyObservableProperty<out T> : IObservable<T>
{
    T Value { get; }
}

public interface IObservableProperty<T> : IReadOnlyObservableProperty<T>
{
    new T Value { get; set; }
}

/// <summary>A value to watch: who subscribes gets it at once and then every change, in the order of subscribing. Writing an equal
/// value tells nobody. It never completes. For one thread.</summary>
public sealed class ObservableProperty<T>(T value = default!) : IObservableProperty<T>
{
    readonly ReactiveEvent<T> _updateEvent = new();
    T _value = value;

    public T Value
    {
        get => _value;
        set
        {
            if (EqualityComparer<T>.Default.Equals(value, _value)) return;
            _value = value;
            _updateEvent.Raise(value);
        }
    }

    public IDisposable Subscribe(IObserver<T> observer)
    {
        observer.OnNext(_value);
        return _updateEvent.Subscribe(observer);
    }
}
