using System.Runtime.Serialization;

namespace Kestro.Utils;

/// <summary>Names of what is stored, for tools that look into it.</summary>
public abstract class SerializableDictionary
{
    public const string KEYS_FIELD_NAME = "_keys",
        VALUES_FIELD_NAME = "_values";
}

/// <summary>A map that is stored as two lists, keys and values.</summary>
[DataContract]
public class SerializableDictionary<TKey, TValue> : SerializableDictionary
    where TKey : notnull
{
    [DataMember(Name = KEYS_FIELD_NAME)]
    TKey[]? _keys;

    [DataMember(Name = VALUES_FIELD_NAME)]
    TValue[]? _values;
    Dictionary<TKey, TValue> _map = [];

    public TValue this[TKey key]
    {
        get => _map[key];
        set => _map[key] = value;
    }

    [OnSerializing]
    void BeforeWrite(StreamingContext _)
    {
        _keys = [.. _map.Keys];
        _values = [.. _map.Values];
    }

    /// <summary>Of two equal keys the later counts.</summary>
    [OnDeserialized]
    void AfterRead(StreamingContext _)
    {
        _map = new(_keys?.Length ?? 0);
        for (var i = 0; i < _keys?.Length; i++)
            _map[_keys[i]] = _values![i];
        _keys = null;
        _values = null;
    }
}
