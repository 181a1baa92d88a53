namespace Pexa.Utils.Extensions;

public static class ListExtensions
{
    public static void AddIfNotNull<T>(this IList<T> list, T? item)
    {
        if (item != null)
            list.Add(item);
    }

    /// <summary>Takes the first element out; the default value when there is none.</summary>
    public static T? Pop<T>(this IList<T> list)
    {
        if (list.Count == 0)
            return default;
        var first = list[0];
        list.RemoveAt(0);
        return first;
    }

    /// <summary>Takes up to a number of elements out, from the front.</summary>
    public static List<T> Pop<T>(this IList<T> list, int count)
    {
        var taken = new List<T>();
        while (taken.Count < count && list.Count > 0)
            taken.Add(list.Pop()!);
        return taken;
    }

    /// <summary>Puts an element in the place of another, which must be in the list.</summary>
    public static void Replace<T>(this IList<T> list, T oldItem, T newItem) => list[list.IndexOf(oldItem)] = newItem;
}
