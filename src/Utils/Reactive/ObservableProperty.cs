using Engine.Reactive;

namespace Pexa.Utils.Reactive;

public interface IReadOnlyObservableProperty<out T> : IReadOnlyReactiveProperty<T>;

public interface IObservableProperty<T> : IReadOnlyObservableProperty<T>
{
    new T Value { get; set; }
}

/// <summary>The game's <see cref="ReactiveProperty{T}"/>, which others can be given to read or to write.</summary>
public sealed class ObservableProperty<T>(T value = default!) : ReactiveProperty<T>(value), IObservableProperty<T>
{
    /// <summary>Always: a property made without a value has the default one.</summary>
    public bool HasValue => true;

    /// <summary>Not supported; subscribe instead.</summary>
    public Task<T> WaitUntilValueChangedAsync(CancellationToken cancellation) => throw new NotImplementedException();
}
