/*
 * Offers shared converters from script values to plain .NET values, both for direct use and as
 * parts of larger converters. An array converter wraps the converter of its elements, and the
 * two-dimensional one wraps an array converter in turn.
 */
using JsTools;
using static JsTools.PrimitiveTypesConverters;

namespace Pexa.Platform.Js.Converters;

/// <summary>Converters for rules that return plain values.</summary>
public static class CommonJsConverters
{
    public static readonly IJsConverter<bool> Bool = new BoolJsConverter();
    public static readonly IJsConverter<int> Int = new IntJsConverter();
    public static readonly IJsConverter<float> Float = new FloatJsConverter();
    public static readonly IJsConverter<string?> String = new StringJsConverter();
    public static readonly IJsConverter<char> Char = new CharJsConverter();
    public static readonly IJsConverter<long> Long = new LongJsConverter();
    /// <summary>
    /// Static fields are initialised from top to bottom, so String, Int and IntArray must stay
    /// above the fields that take them as arguments; placed lower, they would still be null here.
    /// </summary>
    public static readonly IJsConverter<string[]> StringArray = new ArrayJsConverter<string>(String!);
    public static readonly IJsConverter<int[]> IntArray = new ArrayJsConverter<int>(Int);
    public static readonly IJsConverter<int[][]?> Int2dArray = new Array2dJsConverter<int>(IntArray);
    /// <summary>
    /// Script property names are text, so keys are parsed: { "2": 5 } becomes the pair 2 and 5. A
    /// name that is not a whole number makes int.Parse throw.
    /// </summary>
    public static readonly IJsConverter<Dictionary<int, int>> IntIntDictionary = new DictionaryJsConverter<int, int>(
        name => int.Parse(name),
        value => value.AsInteger()
    );

    /// <inheritdoc cref="JsExtensions.AsEnumOrDefault"/>
    public static IJsConverter<T> Enum<T>(T defaultValue = default)
        where T : struct, Enum => new EnumConverter<T>(defaultValue);

    public sealed class EnumConverter<T>(T defaultValue) : JsConverter<T>(value => value.AsEnumOrDefault(defaultValue))
        where T : struct, Enum;
}

/// <summary>Converts an array of rows, which may differ in length. Null is kept, for the whole array and for single
/// rows.</summary>
public sealed class Array2dJsConverter<T>(IJsConverter<T[]> rowConverter)
    : JsConverter<T[][]?>(value => value.AsConverted(rows => rows.AsArrayOf(rowConverter.Convert)));
