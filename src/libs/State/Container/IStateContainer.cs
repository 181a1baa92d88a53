using Engine.Reactive;

namespace Kestro.QuibGF.State.Container;

public interface IReadOnlyStateContainer;

public interface IStateContainer;

/// <summary>One state that is never changed, only replaced. Observers hear of a new one before its publishing
/// returns.</summary>
public interface IReadOnlyStateContainer<TState> : IReadOnlyStateContainer
{
    /// <summary>The state now, and then every published one, changed or not.</summary>
    IObservable<TState> ObservableState { get; }
    TState State { get; }

    /// <summary>A part of the state: at once, and then whenever it is another. Each publish compares the whole part, so
    /// select a narrow one.</summary>
    IObservable<TResult> Observe<TResult>(Func<TState, TResult> getter);

    IObservable<ItemAt<TResult>> ObserveAdd<TResult>(
        Func<TState, int, TResult> indexer,
        Func<TState, int> lengthGetter,
        TResult empty
    );

    /// <summary>What lands in a slot that was free, from now on, in the order of the slots.</summary>
    IObservable<ItemAt<TResult>> ObserveAdd<TResult>(
        Func<TState, int, TResult> indexer,
        Func<TState, int> lengthGetter,
        Func<TResult, bool> emptyPredicate
    );

    IObservable<ItemAt<TResult>> ObserveRemove<TResult>(
        Func<TState, int, TResult> indexer,
        Func<TState, int> lengthGetter,
        TResult empty
    );

    /// <summary>What was in a slot that is now free.</summary>
    IObservable<ItemAt<TResult>> ObserveRemove<TResult>(
        Func<TState, int, TResult> indexer,
        Func<TState, int> lengthGetter,
        Func<TResult, bool> emptyPredicate
    );
}

public interface IStateContainer<T> : IStateContainer, IReadOnlyStateContainer<T>
{
    void PublishState(T state);
}
