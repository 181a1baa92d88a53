/*
 * Projects, filters, flattens and joins collections into new lists or arrays. The operators chain
 * the lazy ones of Enumerable and collect the result before they return, so selectors and
 * predicates run, and throw, during the call. Chained steps need one pass and no list in between.
 * The skipping methods check their arguments with NotNull and Within first.
 */
namespace Kestro.Query;

public static partial class QueryNonLazy
{
    public static List<TResult> SelectNonLazy<T, TResult>(this IEnumerable<T> source, Func<T, TResult> selector) =>
        [.. Enumerable.Select(source, selector)];

    public static List<T> WhereNonLazy<T>(this IEnumerable<T> source, Func<T, bool> predicate) =>
        source.WhereNonLazy((item, _) => predicate(item));

    /// <summary>Returns the matching items. The list is created with room for the whole source, so that it never
    /// grows.</summary>
    public static List<T> WhereNonLazy<T>(this IEnumerable<T> source, Func<T, int, bool> predicate)
    {
        // The count is available for sources such as collections; for a plain iterator the list
        // starts at 0 and does grow. A list with few matches keeps its unused room.
        var passed = new List<T>(source.TryGetNonEnumeratedCount(out var count) ? count : 0);
        passed.AddRange(Enumerable.Where(source, predicate));
        return passed;
    }

    /// <summary>
    /// Filters first, so the selector never gets a rejected item.
    /// </summary>
    public static List<TResult> WhereSelectNonLazy<T, TResult>(
        this IEnumerable<T> source,
        Func<T, bool> wherePredicate,
        Func<T, TResult> selector
    ) => [.. source.Where(wherePredicate).Select(selector)];

    /// <summary>
    /// Here the predicate tests the results, so the selector runs for each item, including those
    /// dropped.
    /// </summary>
    public static List<TResult> SelectWhereNonLazy<T, TResult>(
        this IEnumerable<T> source,
        Func<T, TResult> selector,
        Func<TResult, bool> wherePredicate
    ) => [.. source.Select(selector).Where(wherePredicate)];

    public static List<TResult> SelectManyNonLazy<T, TResult>(
        this IEnumerable<T> source,
        Func<T, IEnumerable<TResult>> selector
    ) => [.. source.SelectMany(selector)];

    public static List<TResult> SelectManyNonLazy<T, TResult>(
        this IEnumerable<T> source,
        Func<T, int, IEnumerable<TResult>> selector
    ) => [.. source.SelectMany(selector)];

    /// <summary>
    /// The result selector gets the outer item with each of its inner ones; an item with no inner
    /// ones adds nothing.
    /// </summary>
    public static List<TResult> SelectManyNonLazy<T, TInner, TResult>(
        this IEnumerable<T> source,
        Func<T, IEnumerable<TInner>> collectionSelector,
        Func<T, TInner, TResult> resultSelector
    ) => [.. source.SelectMany(collectionSelector, resultSelector)];

    public static List<TResult> SelectManyNonLazy<T, TInner, TResult>(
        this IEnumerable<T> source,
        Func<T, int, IEnumerable<TInner>> collectionSelector,
        Func<T, TInner, TResult> resultSelector
    ) => [.. source.SelectMany(collectionSelector, resultSelector)];

    /// <summary>Returns the first items, at most <paramref name="count"/>. The rest of the source isn't read.</summary>
    public static List<T> TakeNonLazy<T>(this IEnumerable<T> source, int count) => [.. source.Take(count)];

    /// <summary>
    /// Unlike Skip, a count beyond the end throws: for three items, 2 gives the last one, 3 an
    /// empty list and 4 an exception.
    /// </summary>
    public static List<T> SkipToList<T>(this List<T> source, int count) =>
        NotNull(source)[Within(count, source.Count)..];

    public static T[] SkipToArray<T>(this T[] source, int count) => NotNull(source)[Within(count, source.Length)..];

    public static List<T> ConcatNonLazy<T>(this IList<T> first, IList<T> second) =>
        [.. NotNull(first), .. NotNull(second)];

    /// <summary>Returns the first list unchanged, followed by the items that only the second list has.</summary>
    public static List<T> UnionNonLazy<T>(this IList<T> first, IList<T> second) =>
        [.. NotNull(first), .. NotNull(second).Distinct().Except(first)];

    public static List<T> DistinctNonLazy<T>(this IList<T> source) => [.. source.Distinct()];

    /// <summary>
    /// The exception type tells the two errors apart. A count equal to the length passes, since it
    /// leaves an empty range.
    /// </summary>
    static int Within(int skipped, int length) =>
        skipped < 0 ? throw new IndexOutOfRangeException()
        : skipped > length ? throw new OverflowException()
        : skipped;
}
