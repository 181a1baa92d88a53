namespace Pexa.Platform.Js;

/// <summary>A collection that can be an argument of a rule. It is compared by its content and order, so that the cache
/// of results recognizes a repeated call.</summary>
public interface IJsCollection;

public class JsDictionary<TKey, TValue> : Dictionary<TKey, TValue>, IJsCollection
    where TKey : notnull
{
    public JsDictionary() { }

    public JsDictionary(int capacity)
        : base(capacity) { }

    public JsDictionary(IDictionary<TKey, TValue> entries)
        : base(entries) { }

    public override bool Equals(object? other) =>
        other is IDictionary<TKey, TValue> map && Keys.SequenceEqual(map.Keys) && Values.SequenceEqual(map.Values);

    public override int GetHashCode()
    {
        var hash = 13;
        foreach (var (key, value) in this)
            hash = HashCode.Combine(hash, key, value);
        return hash;
    }
}

public class JsList<T> : List<T>, IJsCollection
{
    public JsList() { }

    public JsList(IEnumerable<T> items)
        : base(items) { }

    public int Length => Count;

    public override bool Equals(object? other) => other is IList<T> list && this.SequenceEqual(list);

    public override int GetHashCode()
    {
        var hash = 13;
        foreach (var item in this)
            hash = HashCode.Combine(hash, item);
        return hash;
    }
}
