using System.Collections.ObjectModel;
using JSBridge;

namespace JsTools;

/// <inheritdoc cref="JsExtensions.AsArrayOf"/>
public sealed class ArrayJsConverter<T>(IJsConverter<T> elementConverter) : IJsConverter<T[]>
{
    readonly Func<JsValue, T> _convertElement = elementConverter.Convert;

    public T[] Convert(JsValue value) => value.AsArrayOf(_convertElement);
}

/// <inheritdoc cref="JsExtensions.AsArrayOf"/>
public sealed class ListJsConverter<T>(IJsConverter<T> elementConverter)
    : JsConverter<List<T>>(value => [.. value.AsArrayOf(elementConverter.Convert)]);

/// <summary>The text form of each element; empty for what is no array.</summary>
public sealed class StringArrayJsConverter()
    : JsConverter<string[]>(value => value is { IsArray: true } ? value.AsArrayOf(element => element.ToString()) : []);

/// <summary>Empty for what is no array.</summary>
public sealed class IntArrayJsConverter()
    : JsConverter<int[]>(value => value.IsArray ? value.AsArrayOf(element => element.AsInteger()) : []);

public sealed class ToReadOnlyCollectionConverter<T>(IJsConverter<T[]?> converter)
    : JsConverter<ReadOnlyCollection<T>?>(value => converter.Convert(value)?.AsReadOnly());

/// <summary>Makes no exception for null: the array must be one, and each element reaches the converter.</summary>
public sealed class ToResultArrayConverter<T>(IJsConverter<T> elementConverter) : IJsConverter<ReadOnlyCollection<T>>
{
    public ReadOnlyCollection<T> Convert(JsValue value)
    {
        using var list = value.AsArray();
        var results = new List<T>(list.Count);
        foreach (var element in list)
            using (element)
                results.Add(elementConverter.Convert(element));
        return results.AsReadOnly();
    }
}
