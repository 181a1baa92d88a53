using Engine.Reactive;

namespace Pexa.Utils.Reactive;

public interface IReadOnlyObservableProperty<out T> : IReadOnlyReactiveProperty<T>;

public interface IObservableProperty<T> : IReadOnlyObservableProperty<T>
{
    new T Value { get; set; }
}

/// <summary>The game's <see cref="ReactiveProperty{T}"/>, which others can be given to read or to write.</summary>
public sealed class ObservableProperty<T>(T value = default!) : ReactiveProperty<T>(value), IObservableProperty<T>;
