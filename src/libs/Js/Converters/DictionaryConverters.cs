using System.Collections.ObjectModel;
using Engine.Hosting;
using JSBridge;

namespace JsTools;

/// <summary>Converts an object to a dictionary. Properties that all functions and arrays have are skipped.</summary>
public sealed class DictionaryJsConverter<TKey, TValue>(
    Func<string, TValue, TKey> keyParser,
    Func<JsValue, TValue> valueParser
) : IJsConverter<Dictionary<TKey, TValue>>
    where TKey : notnull
{
    public DictionaryJsConverter(Func<string, TKey> keyParser, Func<JsValue, TValue> valueParser)
        : this((name, _) => keyParser(name), valueParser) { }

    public Dictionary<TKey, TValue> Convert(JsValue value)
    {
        using var map = value.AsDictionary();
        var results = new Dictionary<TKey, TValue>(map.Count);
        foreach (var (name, entry) in map)
            using (entry)
            {
                if (name is "length" or "prototype" or "name")
                    continue;
                var result = valueParser(entry);
                var key = keyParser(name, result);
                if (results.ContainsKey(key))
                    Log.Error($"DictionaryJsConverter duplicate key: {key}");
                results.Add(key, result);
            }
        return results;
    }
}

/// <inheritdoc cref="JsExtensions.AsEntries"/>
public sealed class DictionaryToArrayJsConverter<TModel>(Func<string, JsValue, TModel> modelParser)
    : JsConverter<TModel[]>(value => value.AsEntries(modelParser));

/// <summary>Converts a script enumeration to a dictionary that contains both names by value and values by name. Of
/// several equal keys the last one is used.</summary>
public sealed class KeyValueMapConverter : IJsConverter<Dictionary<object, object>>
{
    public Dictionary<object, object> Convert(JsValue value)
    {
        var members = value.AsEntries(
            (name, entry) => (Name: name, Value: entry.IsNumber ? entry.AsInteger() : (object)entry.AsString())
        );
        var results = new Dictionary<object, object>(2 * members.Length);
        foreach (var member in members)
        {
            results[member.Value] = member.Name;
            results[member.Name] = member.Value;
        }
        return results;
    }
}

/// <summary>Converts an object to a dictionary of its properties by name.</summary>
public sealed class ToResultDictionaryConverter<T>(IJsConverter<T> elementConverter)
    : JsConverter<Dictionary<string, T>>(value =>
        new(value.AsEntries((name, entry) => KeyValuePair.Create(name, elementConverter.Convert(entry))))
    );

public sealed class ToResultReadOnlyDictionaryConverter<T>(IJsConverter<T> elementConverter)
    : IJsConverter<ReadOnlyDictionary<string, T>>
{
    readonly ToResultDictionaryConverter<T> _converter = new(elementConverter);

    public ReadOnlyDictionary<string, T> Convert(JsValue value) => _converter.Convert(value).AsReadOnly();
}

public sealed class DictionaryConverter<T>(IJsMapConverter<T> converter) : IJsConverter<T>
{
    public T Convert(JsValue value)
    {
        using var map = value.AsDictionary();
        return converter.Convert(map);
    }
}

/// <summary>Returns a view of an object, which the caller disposes. It must be used for calls without
/// pooling.</summary>
public sealed class ToDictionaryConverter() : JsConverter<JsDictionary>(value => value.AsDictionary());

/// <summary>A dictionary that is equal to another one with the same entries in the same order.</summary>
public class DictionaryVariables<T, K> : Dictionary<T, K>
    where T : notnull
{
    public DictionaryVariables() { }

    public DictionaryVariables(IDictionary<T, K> entries)
        : base(entries) { }

    public override bool Equals(object? other) =>
        other is DictionaryVariables<T, K> map && Keys.SequenceEqual(map.Keys) && Values.SequenceEqual(map.Values);

    public override int GetHashCode() =>
        this.Aggregate(Count, (hash, entry) => HashCode.Combine(hash, entry.Key, entry.Value));
}
