using System.Runtime.CompilerServices;

namespace Kestro.Query;

/// <summary>The language's query operators, but done when they are called: each gives a new collection, or one value,
/// and no longer looks at its source. Many have the names of the lazy ones: a file that means these imports them below
/// its own namespace.</summary>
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

    static T Present<T>(T argument, [CallerArgumentExpression(nameof(argument))] string name = "") =>
        argument ?? throw new ArgumentNullException(name);

    /// <summary>Empty when the numbers would go beyond the largest.</summary>
    public static List<int> Range(int start, int count)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(count);
        return (long)start + count > int.MaxValue ? [] : [.. Enumerable.Range(start, count)];
    }

    /// <summary>Sorted by the comparer alone; equal ones may change places.</summary>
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

    /// <summary>The entries, sorted by their values.</summary>
    public static List<KeyValuePair<TKey, TValue>> OrderByNonLazy<TKey, TValue, TOrder>(
        this Dictionary<TKey, TValue> source,
        Func<KeyValuePair<TKey, TValue>, TOrder> keySelector,
        IComparer<TValue> comparer
    )
        where TKey : notnull =>
        OrderByNonLazy(
            [.. Present(source)],
            keySelector,
            Comparer<KeyValuePair<TKey, TValue>>.Create((a, b) => comparer.Compare(a.Value, b.Value))
        );
}
