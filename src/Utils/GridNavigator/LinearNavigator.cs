namespace Pexa.Utils.GridNavigator;

/// <summary>Finds the next selectable element in a list.</summary>
/// <param name="rightFirst">Whether to search forwards before searching backwards.</param>
public sealed class LinearNavigator<T>(bool rightFirst)
{
    readonly List<T> _items = [];
    Func<T, bool>? _emptyPredicate;

    public IReadOnlyList<T> Items => _items;

    public void AddItem(T item) => _items.Add(item);

    public void Clear() => _items.Clear();

    public void SetEmptyPredicate(Func<T, bool>? predicate) => _emptyPredicate = predicate;

    public bool IsValid(T item) => _emptyPredicate?.Invoke(item) != true;

    public T? SelectFirst() => _items.Find(IsValid);

    /// <summary>Returns the nearest selectable element in the preferred direction, else in the other direction, else
    /// the given element if it is selectable.</summary>
    public T? SelectNext(T start)
    {
        var from = _items.IndexOf(start);
        var side = rightFirst ? 1 : -1;
        return Search(side, out var found) || Search(-side, out found) || IsValid(found = start) ? found : default;

        bool Search(int step, out T item)
        {
            for (var i = from + step; i >= 0 && i < _items.Count; i += step)
                if (IsValid(item = _items[i]))
                    return true;
            item = start;
            return false;
        }
    }

    /// <summary>Returns the given element if it is selectable, otherwise the next one.</summary>
    public T? UpdateSelection(T start) => IsValid(start) ? start : SelectNext(start);
}
