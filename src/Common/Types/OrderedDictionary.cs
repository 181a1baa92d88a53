namespace Pexa.Common.Types;

/// <summary>A dictionary that is enumerated in the order in which its keys were added. Its first and last key are
/// accessible. Setting a new value for a key keeps its position, and doesn't invalidate enumerators.</summary>
public sealed class OrderedDictionary<TKey, TValue> : System.Collections.Generic.OrderedDictionary<TKey, TValue>
    where TKey : notnull
{
    public TKey? FirstKey => Count > 0 ? GetAt(0).Key : default;
    public TKey? LastKey => Count > 0 ? GetAt(Count - 1).Key : default;

    public new void Add(TKey key, TValue value)
    {
        if (!TryAdd(key, value))
            throw new ArgumentException($"Key already exists: {key}");
    }
}
