using System.Collections;

namespace Kestro.Utils;

public sealed class FunctionalComparer<T>(Func<T?, T?, int> comparer) : IComparer<T>
{
    public static FunctionalComparer<T> Create(Func<T?, T?, int> comparer) => new(comparer);

    public int Compare(T? x, T? y) => comparer(x, y);
}

public sealed class ComparisonComparer<T>(Comparison<T> comparison) : IComparer<T>, IComparer
{
    public int Compare(T? x, T? y) => comparison(x!, y!);

    public int Compare(object? x, object? y) => comparison((T)x!, (T)y!);
}

/// <summary>Lets equal numbers stand beside each other in sorted containers: it never calls two the same. Not for
/// sorting in place, which needs an honest answer.</summary>
public sealed class SortingComparer : IComparer<int>
{
    public int Compare(int x, int y) => x < y ? -1 : 1;
}
