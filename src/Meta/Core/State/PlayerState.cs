using Kestro.QuibGF.State.Container;

namespace Pexa.Meta.State;

public static class PlayerStateConstants
{
    public const int EMPTY_ID = -1;
    public const string EMPTY_STR = "";
}

/// <summary>The state of the local player. To change it, call <see cref="CloneStateForMutation"/>, change the clone,
/// and call <see cref="PublishState"/> once. A published state never changes, so readers may keep it.</summary>
public sealed class PlayerState(Player initialState) : IStateContainer<Player>, IDisposable
{
    readonly StateContainer<Player> _stateContainer = new(initialState);

    public Player State => _stateContainer.State;

    public IObservable<Player> ObservableState => _stateContainer.ObservableState;

    /// <summary>Returns a copy of the state to be changed. It copies about 300 KB, which is fine for a click but not
    /// for each frame.</summary>
    public Player CloneStateForMutation() => CloneState(State);

    public Player CloneState(Player state) => new(0, state.ByteBuffer.Clone());

    public void PublishState(Player state)
    {
        if (!_stateContainer.Disposed && state.ByteBuffer == State.ByteBuffer)
        {
            throw new InvalidOperationException(
                "Attempt publish same state. Use CloneStateForMutation to create a clone of the current state."
            );
        }
        _stateContainer.PublishState(state);
    }

    /// <summary>Clones the state, changes the clone and publishes it. If the change throws an exception, nothing is
    /// published.</summary>
    public void Change(Action<Player> change)
    {
        var player = CloneStateForMutation();
        change(player);
        PublishState(player);
    }

    public IObservable<TResult> Observe<TResult>(Func<Player, TResult> getter) => _stateContainer.Observe(getter);

    public IObservable<ItemAt<TResult>> ObserveAdd<TResult>(
        Func<Player, int, TResult> indexer,
        Func<Player, int> lengthGetter,
        TResult empty
    ) => _stateContainer.ObserveAdd(indexer, lengthGetter, empty);

    public IObservable<ItemAt<TResult>> ObserveAdd<TResult>(
        Func<Player, int, TResult> indexer,
        Func<Player, int> lengthGetter,
        Func<TResult, bool> emptyPredicate
    ) => _stateContainer.ObserveAdd(indexer, lengthGetter, emptyPredicate);

    public IObservable<ItemAt<TResult>> ObserveRemove<TResult>(
        Func<Player, int, TResult> indexer,
        Func<Player, int> lengthGetter,
        TResult empty
    ) => _stateContainer.ObserveRemove(indexer, lengthGetter, empty);

    public IObservable<ItemAt<TResult>> ObserveRemove<TResult>(
        Func<Player, int, TResult> indexer,
        Func<Player, int> lengthGetter,
        Func<TResult, bool> emptyPredicate
    ) => _stateContainer.ObserveRemove(indexer, lengthGetter, emptyPredicate);

    public void Dispose() => _stateContainer.Dispose();
}
