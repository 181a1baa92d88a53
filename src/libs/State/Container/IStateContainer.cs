using Engine.Reactive;

namespace Kestro.QuibGF.State.Container;

public interface IReadOnlyStateContainer;

public interface IStateContainer;

/// <summary>Holds a state that is never modified, only replaced. Observers are notified of a new state before
/// <see cref="IStateContainer{T}.PublishState"/> returns.</summary>
public interface IReadOnlyStateContainer<TState> : IReadOnlyStateContainer
{
    /// <summary>Reports the current state, and then every published one, even if it is equal.</summary>
    IObservable<TState> ObservableState { get; }
    TState State { get; }

    /// <summary>Observes a part of the state: reports the current value, and then each changed one. The whole part is
    /// compared at each publication, so select a small one.</summary>
    IObservable<TResult> Observe<TResult>(Func<TState, TResult> getter);

    IObservable<ItemAt<TResult>> ObserveAdd<TResult>(
        Func<TState, int, TResult> indexer,
        Func<TState, int> lengthGetter,
        TResult empty
    );

    /// <summary>Reports items that are put into a slot that was empty, from now on, in the order of the
    /// slots.</summary>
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

    /// <summary>Reports items that are removed from a slot that is empty now.</summary>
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
