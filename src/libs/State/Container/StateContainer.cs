using System.Reactive.Linq;
using System.Reactive.Subjects;
using Engine.Hosting;
using Engine.Reactive;

namespace Kestro.QuibGF.State.Container;

public sealed class StateContainer<TState> : IStateContainer<TState>, IDisposable
{
    readonly record struct Snapshot(TState State, long Number);

    readonly BehaviorSubject<Snapshot> _stateChanged;
    long _published;

    public StateContainer(TState initialState)
    {
        _stateChanged = new(new Snapshot(initialState, 0));

        // If an observer publishes a new state itself, later observers receive that first. They must not receive the
        // older state after it.
        ObservableState = _stateChanged
            .Where(snapshot => snapshot.Number == _published)
            .Select(snapshot => snapshot.State);
    }

    public bool Disposed { get; private set; }

    public IObservable<TState> ObservableState { get; }

    public TState State => _stateChanged.Value.State;

    public void PublishState(TState state)
    {
        if (!Disposed)
            _stateChanged.OnNext(new Snapshot(state, ++_published));
    }

    public IObservable<TResult> Observe<TResult>(Func<TState, TResult> getter)
    {
        ObjectDisposedException.ThrowIf(Disposed, this);
        return ObservableState.Select(getter).DistinctUntilFlatBufferDataChanged().ToSafeObservable();
    }

    public IObservable<ItemAt<TResult>> ObserveAdd<TResult>(
        Func<TState, int, TResult> indexer,
        Func<TState, int> lengthGetter,
        TResult empty
    ) => ObserveAdd(indexer, lengthGetter, EqualTo(empty));

    public IObservable<ItemAt<TResult>> ObserveAdd<TResult>(
        Func<TState, int, TResult> indexer,
        Func<TState, int> lengthGetter,
        Func<TResult, bool> emptyPredicate
    ) =>
        ObserveCollection(
            lengthGetter,
            (old, current, length) => NewlyFilled(old, current, length, indexer, emptyPredicate)
        );

    public IObservable<ItemAt<TResult>> ObserveRemove<TResult>(
        Func<TState, int, TResult> indexer,
        Func<TState, int> lengthGetter,
        TResult empty
    ) => ObserveRemove(indexer, lengthGetter, EqualTo(empty));

    public IObservable<ItemAt<TResult>> ObserveRemove<TResult>(
        Func<TState, int, TResult> indexer,
        Func<TState, int> lengthGetter,
        Func<TResult, bool> emptyPredicate
    ) =>
        ObserveCollection(
            lengthGetter,
            (old, current, length) => NewlyFilled(current, old, length, indexer, emptyPredicate)
        );

    public void Dispose()
    {
        if (Disposed)
        {
            Log.Warning("[StateContainer] Attempt to Dispose() already disposed instance.");
            return;
        }
        Disposed = true;
        _stateChanged.OnCompleted();
        _stateChanged.Dispose();
    }

    IObservable<TEvent> ObserveCollection<TEvent>(
        Func<TState, int> lengthGetter,
        Func<TState, TState, int, IEnumerable<TEvent>> changes
    )
    {
        ObjectDisposedException.ThrowIf(Disposed, this);
        var length = lengthGetter(State);
        if (length == 0)
            return Observable.Empty<TEvent>();
        return ObservableState.Pairwise().SelectMany(pair => changes(pair.Old, pair.New, length)).ToSafeObservable();
    }

    /// <summary>Returns the items whose slots are empty in the first state and filled in the second.</summary>
    static IEnumerable<ItemAt<T>> NewlyFilled<T>(
        TState from,
        TState to,
        int length,
        Func<TState, int, T> indexer,
        Func<T, bool> isEmpty
    )
    {
        for (var slot = 0; slot < length; slot++)
        {
            var item = indexer(to, slot);
            if (!isEmpty(item) && isEmpty(indexer(from, slot)))
                yield return new ItemAt<T>(slot, item);
        }
    }

    static Func<T, bool> EqualTo<T>(T value) => item => EqualityComparer<T>.Default.Equals(item, value);
}
