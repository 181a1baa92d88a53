using System.Collections.ObjectModel;

namespace Kestro.Utils;

public static class ArrayExtensions
{
    public static bool IsNullOrEmpty<T>(this ArraySegment<T> segment) => segment.Array == null || segment.Count == 0;

    /// <summary>Returns a copy of the segment's part of the array; null if it is empty.</summary>
    public static T[]? ConvertToArray<T>(this ArraySegment<T> segment) =>
        segment.IsNullOrEmpty() ? null : segment.ToArray();

    public static bool TryFirstOrDefault<T>(this IEnumerable<T> enumerable, Func<T, bool> predicate, out T? result)
        where T : class => (result = enumerable.FirstOrDefault(predicate)) != null;
}

/// <summary>Creates read-only views of collections. They show later changes of the collection.</summary>
public static class ReadOnlyCollectionExtension
{
    public static ReadOnlyCollection<T>? ToReadOnlyCollection<T>(this IList<T>? list) =>
        list == null ? null : new(list);

    public static ReadOnlyDictionary<TKey, TValue>? ToReadOnlyDictionary<TKey, TValue>(
        this IDictionary<TKey, TValue>? dictionary
    )
        where TKey : notnull => dictionary == null ? null : new(dictionary);
}
