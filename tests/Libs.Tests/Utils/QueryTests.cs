/*
 * Compares eager sequence operators with results written out by hand. The operators build their
 * results during the call, and the inputs vary between arrays, lists and a bare iterator, so
 * sources with and without a known length are both tried. Further checks cover ties, predicates
 * and the exceptions for bad input.
 */
namespace Kestro.Tests;

using Kestro.Query;

public sealed class QueryTests
{
    static IEnumerable<int> Lazy(params int[] numbers)
    {
        // Being an iterator, this hides the array's length and indexer from the operator under
        // test.
        foreach (var number in numbers)
            yield return number;
    }

    [Fact]
    public void Results_no_longer_look_at_their_source()
    {
        List<int> source = [1, 2, 3, 4];
        var even = source.WhereSelectNonLazy(number => number % 2 == 0, number => number * 10);
        // A deferred query would find nothing after this; the eager one has already turned 2 and 4
        // into 20 and 40.
        source.Clear();
        Assert.Equal([20, 40], even);
    }

    [Fact]
    public void Operators()
    {
        int[] letters = [1, 1, 2],
            others = [2, 3, 3];
        // SkipToArray returns an array, so its row is spread into a list to fit the tuple type.
        foreach (
            var (result, expected) in new (List<int>, int[])[]
            {
                (letters.ConcatNonLazy(others), [1, 1, 2, 2, 3, 3]),
                (letters.UnionNonLazy(others), [1, 1, 2, 3]),
                (letters.DistinctNonLazy(), [1, 2]),
                (Lazy(1, 2, 3).TakeNonLazy(2), [1, 2]),
                (Lazy(1, 2, 3).TakeNonLazy(0), []),
                (new List<int> { 1, 2, 3 }.SkipToList(2), [3]),
                ([.. others.SkipToArray(3)], []),
                (others.OrderByNonLazy(number => number, Comparer<int>.Create((a, b) => b - a)), [3, 3, 2]),
                (Lazy(1, 2).SelectManyNonLazy(number => Lazy(number, number)), [1, 1, 2, 2]),
                (QueryNonLazy.Range(5, 3), [5, 6, 7]),
                (QueryNonLazy.Range(int.MaxValue, 1), []),
                (letters.SelectWhereNonLazy(number => number + 1, number => number > 2), [3]),
                (Lazy(7, 8, 9).WhereNonLazy((_, position) => position != 1), [7, 9]),
            }
        )
            Assert.Equal(expected, result);
        Assert.Equal(
            (4, 1, 0),
            (
                Lazy(1, 2, 4).Last(number => number % 2 == 0),
                Lazy(1, 2).Count(number => number > 1),
                Lazy().FirstOrDefault()
            )
        );
        (int Key, char Name)[] pairs = [(5, 'a'), (3, 'b'), (3, 'c'), (7, 'd'), (7, 'e')];
        // On equal keys the earlier element wins: 'b' over 'c' for key 3, 'd' over 'e' for key 7.
        Assert.Equal(('b', 'd'), (pairs.MinBy(pair => pair.Key).Name, pairs.MaxBy(pair => pair.Key).Name));
        // Skipping 4 of 3 elements throws, whereas skipping 3 of 3 above gives an empty result.
        Assert.Throws<OverflowException>(() => letters.SkipToArray(4));
        Assert.Throws<InvalidOperationException>(() => Array.Empty<string>().MinBy(text => text.Length));
        Assert.Equal(
            "source",
            Assert.Throws<ArgumentNullException>(() => ((List<int>)null!).SelectNonLazy(number => number)).ParamName
        );
    }
}
