using System.Runtime.InteropServices;
using System.Security.Cryptography;

namespace Kestro.Utils;

/// <summary>Small additions to the standard collections. Methods that the language already has, such as MinBy, aren't
/// repeated here.</summary>
public static class CollectionExtensions
{
    /// <summary>Returns whether a collection, which must not be null, is empty.</summary>
    public static bool IsEmpty<T>(this IReadOnlyCollection<T> items) => items.Count == 0;

    public static bool IsNullOrEmpty<T>(this IReadOnlyCollection<T>? items) => items is not { Count: > 0 };

    /// <summary>Returns the items from last to first without copying the list.</summary>
    public static IEnumerable<T> FastReverse<T>(this IList<T> items)
    {
        for (var i = items.Count - 1; i >= 0; i--)
            yield return items[i];
    }

    public static IEnumerable<T> Reverse<T>(this LinkedList<T> list)
    {
        for (var node = list.Last; node != null; node = node.Previous)
            yield return node.Value;
    }

    /// <summary>Sorts the items; equal items keep their order.</summary>
    public static IEnumerable<T> OrderBy<T>(this IEnumerable<T> list, Comparison<T> comparison) =>
        list.OrderBy(item => item, new ComparisonComparer<T>(comparison));

    /// <summary>Shuffles a list with a secure random generator; all orders are equally likely.</summary>
    public static List<T> Shuffle<T>(this List<T> list)
    {
        RandomNumberGenerator.Shuffle(CollectionsMarshal.AsSpan(list));
        return list;
    }

    public static void Resize<T>(this List<T> list, int size, T c)
    {
        if (size <= list.Count)
        {
            list.RemoveRange(size, list.Count - size);
            return;
        }
        list.EnsureCapacity(size);
        while (list.Count < size)
            list.Add(c);
    }

    public static void Resize<T>(this List<T> list, int size)
        where T : new() => list.Resize(size, new T());

    /// <summary>Removes all matching items, starting at the end of the list. Returns how many were removed.</summary>
    public static int RemoveAll<T>(this IList<T> list, Predicate<T> match)
    {
        var before = list.Count;
        for (var i = before - 1; i >= 0; i--)
            if (match(list[i]))
                list.RemoveAt(i);
        return before - list.Count;
    }

    public static Dictionary<TKey, TValue> DeapCopy<TKey, TValue>(this Dictionary<TKey, TValue> source)
        where TKey : notnull
        where TValue : ICloneable => source.ToDictionary(entry => entry.Key, entry => (TValue)entry.Value.Clone());

    public static Dictionary<TKey, List<TValue>> DeapCopy<TKey, TValue>(this Dictionary<TKey, List<TValue>> source)
        where TKey : notnull
        where TValue : ICloneable =>
        source.ToDictionary(entry => entry.Key, entry => entry.Value.ConvertAll(value => (TValue)value.Clone()));

    /// <summary>Adds a value to the list of a key, which is created if necessary.</summary>
    public static void AddSafe<TKey, TValue>(this Dictionary<TKey, List<TValue>> dictionary, TKey key, TValue value)
        where TKey : notnull => (CollectionsMarshal.GetValueRefOrAddDefault(dictionary, key, out _) ??= []).Add(value);

    public static T? Find<T>(this HashSet<T> set, Predicate<T> match)
    {
        foreach (var item in set)
            if (match(item))
                return item;
        return default;
    }

    public static bool OutOfBounds<T>(this IReadOnlyCollection<T> source, int index) =>
        index < 0 || index >= source.Count;

    public static bool IsEqual(this byte[]? sourse, byte[]? compareWith) =>
        sourse != null && compareWith != null && sourse.AsSpan().SequenceEqual(compareWith);
}
