namespace Kestro.Query;

public static partial class QueryNonLazy
{
    /// <summary>Returns the first item with the smallest key. An empty source throws an exception. The key of each item
    /// is evaluated once.</summary>
    public static T MinBy<T, TKey>(this IEnumerable<T> en, Func<T, TKey> evaluate) => Best(en, evaluate, -1);

    /// <summary>Returns the first item with the largest key. An empty source throws an exception. The key of each item
    /// is evaluated once.</summary>
    public static T MaxBy<T, TKey>(this IEnumerable<T> en, Func<T, TKey> evaluate) => Best(en, evaluate, 1);

    static T Best<T, TKey>(IEnumerable<T> en, Func<T, TKey> evaluate, int sign) =>
        Enumerable
            .Select(en, item => (item, key: evaluate(item)))
            .Aggregate(
                (best, next) => Math.Sign(Comparer<TKey>.Default.Compare(next.key, best.key)) == sign ? next : best
            )
            .item;
}
