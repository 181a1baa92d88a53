using Engine.Hosting;

namespace Pexa.Utils.Extensions;

public static class CollectionExtension
{
    /// <summary>Returns the index of the first element that equals the target, or the default index.</summary>
    public static int IndexOf<T>(this IEnumerable<T> source, T target, int defaultIndex = -1)
    {
        var index = 0;
        foreach (var item in source)
        {
            if (EqualityComparer<T>.Default.Equals(item, target))
                return index;
            index++;
        }
        return defaultIndex;
    }

    /// <summary>Creates a dictionary. Duplicate keys are logged, and keep their first value.</summary>
    public static Dictionary<TKey, TValue> ToDictionarySafe<TSource, TKey, TValue>(
        this IEnumerable<TSource> source,
        Func<TSource, TKey> keySelector,
        Func<TSource, TValue> valueSelector
    )
        where TKey : notnull
    {
        var result = new Dictionary<TKey, TValue>();
        foreach (var element in source)
        {
            var key = keySelector(element);
            var value = valueSelector(element);
            if (!result.TryAdd(key, value))
                Log.Error($"Duplicate key: {key}, value: {value}, element: {element}");
        }
        return result;
    }

    /// <summary>Returns the index of the value that is nearest to the target; the first one if several are equally
    /// near.</summary>
    public static int ClosestToFloatIndex(this IEnumerable<float> values, float target)
    {
        var best = float.MaxValue;
        var closest = 0;
        var index = 0;
        foreach (var value in values)
        {
            var distance = MathF.Abs(value - target);
            if (distance < best)
            {
                best = distance;
                closest = index;
            }
            index++;
        }
        return closest;
    }
}
