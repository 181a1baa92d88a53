using System.Runtime.CompilerServices;

namespace Kestro.Query;

/// <summary>Query operators that are executed at once, unlike those of the language: each returns a new collection or a
/// value and doesn't read its source later. Many have the same names as the lazy ones. To use these, import the
/// namespace below the file's own namespace declaration.</summary>
public static partial class QueryNonLazy
{
    public static List<T> ToList<T>(this IEnumerable<T> source) => Enumerable.ToList(source);

    public static T[] ToArray<T>(this IEnumerable<T> source) => Enumerable.ToArray(source);

    public static Dictionary<TKey, T> ToDictionary<T, TKey>(this IEnumerable<T> source, Func<T, TKey> keySelector)
        where TKey : notnull => Enumerable.ToDictionary(source, keySelector);

    public static Dictionary<TKey, TValue> ToDictionary<T, TKey, TValue>(
        this IEnumerable<T> source,
        Func<T, TKey> keySelector,
        Func<T, TValue> elementSelector
    )
        where TKey : notnull => Enumerable.ToDictionary(source, keySelector, elementSelector);

    static T NotNull<T>(T argument, [CallerArgumentExpression(nameof(argument))] string name = "") =>
        argument ?? throw new ArgumentNullException(name);

    /// <summary>Returns consecutive numbers; an empty list if they would exceed the range of int.</summary>
    public static List<int> Range(int start, int count)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(count);
        return (long)start + count > int.MaxValue ? [] : [.. Enumerable.Range(start, count)];
    }

    /// <summary>Sorts with the comparer only; the key selector is ignored. Equal items may change their
    /// order.</summary>
    public static List<T> OrderByNonLazy<T, TKey>(
        this IList<T> source,
        Func<T, TKey> keySelector,
        IComparer<T> comparer
    )
    {
        ArgumentNullException.ThrowIfNull(source);
        ArgumentNullException.ThrowIfNull(keySelector);
        List<T> sorted = [.. source];
        sorted.Sort(comparer);
        return sorted;
    }

    /// <summary>Returns the entries sorted by their values.</summary>
    public static List<KeyValuePair<TKey, TValue>> OrderByNonLazy<TKey, TValue, TOrder>(
        this Dictionary<TKey, TValue> source,
        Func<KeyValuePair<TKey, TValue>, TOrder> keySelector,
        IComparer<TValue> comparer
    )
        where TKey : notnull =>
        OrderByNonLazy(
            [.. NotNull(source)],
            keySelector,
            Comparer<KeyValuePair<TKey, TValue>>.Create((a, b) => comparer.Compare(a.Value, b.Value))
        );
}
