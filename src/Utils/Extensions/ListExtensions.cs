namespace Pexa.Utils.Extensions;

public static class ListExtensions
{
    public static void AddIfNotNull<T>(this IList<T> list, T? item)
    {
        if (item != null)
            list.Add(item);
    }

    /// <summary>Removes and returns the first element; the default value if the list is empty.</summary>
    public static T? Pop<T>(this IList<T> list)
    {
        if (list.Count == 0)
            return default;
        var first = list[0];
        list.RemoveAt(0);
        return first;
    }

    /// <summary>Removes and returns up to <paramref name="count"/> elements from the front.</summary>
    public static List<T> Pop<T>(this IList<T> list, int count)
    {
        var removed = new List<T>();
        while (removed.Count < count && list.Count > 0)
            removed.Add(list.Pop()!);
        return removed;
    }

    /// <summary>Replaces an element, which must be in the list.</summary>
    public static void Replace<T>(this IList<T> list, T oldItem, T newItem) => list[list.IndexOf(oldItem)] = newItem;
}
