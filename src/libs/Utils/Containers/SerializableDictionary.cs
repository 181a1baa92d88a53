using System.Runtime.Serialization;

namespace Kestro.Utils;

/// <summary>Names of the stored members, for tools that read the files.</summary>
public abstract class SerializableDictionary
{
    public const string KEYS_FIELD_NAME = "_keys",
        VALUES_FIELD_NAME = "_values";
}

/// <summary>Dictionary that is stored as a list of keys and a list of values.</summary>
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

    /// <summary>Restores the dictionary. If a key occurs twice, the last value is used.</summary>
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
