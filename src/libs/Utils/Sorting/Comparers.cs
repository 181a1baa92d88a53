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

/// <summary>Allows equal numbers in sorted containers, because it never reports two numbers as equal. Don't use it to
/// sort lists, which needs a consistent comparison.</summary>
public sealed class SortingComparer : IComparer<int>
{
    public int Compare(int x, int y) => x < y ? -1 : 1;
}
