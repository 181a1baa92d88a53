namespace Pexa.Common.Types;

/// <summary>A dictionary that is walked in the order in which its keys came, and knows its two ends. A new value leaves
/// a key in its place and disturbs nobody who is walking.</summary>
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
