using System.Collections;
using Kestro.QuibGF.State.Container;

namespace Pexa.Meta.State.Utils;

/// <summary>Enumerates the slots of a list that aren't free. Each step and each access to the current item reads the
/// state that is published at that time.</summary>
public sealed class FlatBufferToEnumerable<TState, TItem>(
    IReadOnlyStateContainer<TState> container,
    Func<TState, int, TItem> indexer,
    Func<TState, int> lengthGetter,
    Func<TItem, bool> emptyPredicate
) : IEnumerable<TItem>
{
    public IReadOnlyStateContainer<TState> Container => container;
    public Func<TState, int, TItem> Indexer => indexer;
    public Func<TState, int> LengthGetter => lengthGetter;
    public Func<TItem, bool> EmptyPredicate => emptyPredicate;

    public IEnumerator<TItem> GetEnumerator() => new Enumerator(this);

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public sealed class Enumerator(FlatBufferToEnumerable<TState, TItem> slots) : IEnumerator<TItem>
    {
        int _currentIndex = -1;

        public TItem Current => slots.Indexer(slots.Container.State, _currentIndex);

        object? IEnumerator.Current => Current;

        public bool MoveNext()
        {
            while (_currentIndex < slots.LengthGetter(slots.Container.State) - 1)
            {
                _currentIndex++;
                if (!slots.EmptyPredicate(Current))
                    return true;
            }
            return false;
        }

        public void Reset() => _currentIndex = -1;

        public void Dispose() { }
    }
}
