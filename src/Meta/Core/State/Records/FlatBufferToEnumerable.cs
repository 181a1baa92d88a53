using System.Collections;
using Kestro.QuibGF.State.Container;

namespace Pexa.Meta.State.Utils;

/// <summary>The taken slots of a list. Every step reads the state as it is then.</summary>
public sealed class FlatBufferToEnumerable<TState, TItem>(
    IReadOnlyStateContainer<TState> container,
    Func<TState, int, TItem> indexer,
    Func<TState, int> lengthGetter,
    Func<TItem, bool> emptyPredicate
) : IEnumerable<TItem>
{
    public IEnumerator<TItem> GetEnumerator()
    {
        for (var slot = 0; slot < lengthGetter(container.State); slot++)
        {
            var item = indexer(container.State, slot);
            if (!emptyPredicate(item))
                yield return item;
        }
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
