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

/// <summary>Converts an array to the texts of its elements. A value that is not an array gives an empty
/// result.</summary>
public sealed class StringArrayJsConverter()
    : JsConverter<string[]>(value => value is { IsArray: true } ? value.AsArrayOf(element => element.ToString()) : []);

/// <summary>Converts an array of numbers. A value that is not an array gives an empty result.</summary>
public sealed class IntArrayJsConverter()
    : JsConverter<int[]>(value => value.IsArray ? value.AsArrayOf(element => element.AsInteger()) : []);

public sealed class ToReadOnlyCollectionConverter<T>(IJsConverter<T[]?> converter)
    : JsConverter<ReadOnlyCollection<T>?>(value => converter.Convert(value)?.AsReadOnly());

/// <summary>Converts an array without special treatment of null: the value must be an array, and the converter is
/// called for each element.</summary>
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
