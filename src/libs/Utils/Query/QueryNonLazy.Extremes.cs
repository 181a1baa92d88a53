namespace Kestro.Query;

public static partial class QueryNonLazy
{
    /// <summary>The first of those with the smallest key, each asked for once. An empty source is an error, whatever it
    /// holds.</summary>
    public static T MinBy<T, TKey>(this IEnumerable<T> en, Func<T, TKey> evaluate) => Best(en, evaluate, -1);

    /// <summary>The first of those with the largest key, each asked for once. An empty source is an error, whatever it
    /// holds.</summary>
    public static T MaxBy<T, TKey>(this IEnumerable<T> en, Func<T, TKey> evaluate) => Best(en, evaluate, 1);

    static T Best<T, TKey>(IEnumerable<T> en, Func<T, TKey> evaluate, int sign) =>
        Enumerable
            .Select(en, item => (item, key: evaluate(item)))
            .Aggregate(
                (best, next) => Math.Sign(Comparer<TKey>.Default.Compare(next.key, best.key)) == sign ? next : best
            )
            .item;
}
