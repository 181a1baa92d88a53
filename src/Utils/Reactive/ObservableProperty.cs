using Engine.Reactive;

namespace Pexa.Utils.Reactive;

public interface IReadOnlyObservableProperty<out T> : IReadOnlyReactiveProperty<T>;

public interface IObservableProperty<T> : IReadOnlyObservableProperty<T>
{
    new T Value { get; set; }
}

/// <summary>A <see cref="ReactiveProperty{T}"/> that can be exposed as read-only or as writable.</summary>
public sealed class ObservableProperty<T>(T value = default!) : ReactiveProperty<T>(value), IObservableProperty<T>
{
    /// <summary>Always true, as a property without a given value has the default value.</summary>
    public bool HasValue => true;

    /// <summary>Not supported; subscribe instead.</summary>
    public Task<T> WaitUntilValueChangedAsync(CancellationToken cancellation) => throw new NotImplementedException();
}
