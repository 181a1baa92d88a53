namespace Pexa.Utils.GridNavigator;

/// <summary>Elements in the order of adding, and which of them is selectable next to another.</summary>
/// <param name="rightFirst">Look forward before looking back.</param>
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

    /// <summary>The nearest selectable element on the preferred side, else on the other, else the given one if it is
    /// selectable.</summary>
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

    /// <summary>The given element as long as it is selectable, then the next.</summary>
    public T? UpdateSelection(T start) => IsValid(start) ? start : SelectNext(start);
}
