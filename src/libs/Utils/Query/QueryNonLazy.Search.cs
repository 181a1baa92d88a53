/*
 * Answers questions about a sequence or picks one item by handing the call to the Enumerable
 * method of the same name. The calls name Enumerable explicitly, because source.First() would bind
 * to the method in this class and recurse without end. The methods without OrDefault that pick an
 * item throw if there is none.
 */
namespace Kestro.Query;

public static partial class QueryNonLazy
{
    /// <summary>
    /// Stops at the first item that fails; an empty source gives true.
    /// </summary>
    public static bool All<T>(this IEnumerable<T> source, Func<T, bool> predicate) => Enumerable.All(source, predicate);

    public static bool Any<T>(this IEnumerable<T> source) => Enumerable.Any(source);

    public static bool Any<T>(this IEnumerable<T> source, Func<T, bool> predicate) => Enumerable.Any(source, predicate);

    public static int Count<T>(this IEnumerable<T> source) => Enumerable.Count(source);

    public static int Count<T>(this IEnumerable<T> source, Func<T, bool> predicate) =>
        Enumerable.Count(source, predicate);

    public static T ElementAt<T>(this IEnumerable<T> source, int index) => Enumerable.ElementAt(source, index);

    /// <summary>
    /// An index outside the source, even a negative one, gives default, which for int can't be told
    /// from a stored 0.
    /// </summary>
    public static T? ElementAtOrDefault<T>(this IEnumerable<T> source, int index) =>
        Enumerable.ElementAtOrDefault(source, index);

    public static T First<T>(this IEnumerable<T> source) => Enumerable.First(source);

    public static T First<T>(this IEnumerable<T> source, Func<T, bool> predicate) =>
        Enumerable.First(source, predicate);

    public static T? FirstOrDefault<T>(this IEnumerable<T> source) => Enumerable.FirstOrDefault(source);

    public static T? FirstOrDefault<T>(this IEnumerable<T> source, Func<T, bool> predicate) =>
        Enumerable.FirstOrDefault(source, predicate);

    /// <summary>
    /// A list is read at its last index, whereas a plain iterator is read to its end.
    /// </summary>
    public static T Last<T>(this IEnumerable<T> source) => Enumerable.Last(source);

    public static T Last<T>(this IEnumerable<T> source, Func<T, bool> predicate) => Enumerable.Last(source, predicate);

    public static T? LastOrDefault<T>(this IEnumerable<T> source) => Enumerable.LastOrDefault(source);

    public static T? LastOrDefault<T>(this IEnumerable<T> source, Func<T, bool> predicate) =>
        Enumerable.LastOrDefault(source, predicate);
}
