/*
 * Sorts by insertion: each element moves left past the larger ones in the part already sorted.
 * StableSort offers this as an extension, for a comparer or a function.
 */
namespace Kestro.Utils;

/// <summary>Sorts short lists in place without allocating memory. Equal elements keep their order.</summary>
public static class InsertionSorter
{
    public static void InsertionSort<T>(IList<T> list, IComparer<T>? comparer = null)
    {
        comparer ??= Comparer<T>.Default;
        for (var i = 1; i < list.Count; i++)
        {
            var key = list[i];
            var j = i;
            // Stopping at an equal element keeps the order; with >= the later one would move
            // ahead.
            for (; j > 0 && comparer.Compare(list[j - 1], key) > 0; j--)
                list[j] = list[j - 1];
            list[j] = key;
        }
    }
}

public static class StableSorter
{
    public static void StableSort<T>(this IList<T> list, IComparer<T>? comparer) =>
        InsertionSorter.InsertionSort(list, comparer);

    public static void StableSort<T>(this IList<T> list, Func<T?, T?, int> comparer) =>
        list.StableSort(FunctionalComparer<T>.Create(comparer));
}
