using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Runtime.CompilerServices;
using Engine.Rendering;
using JSBridge;

namespace JsTools;

/// <summary>Readings that answer a value of the wrong kind with a fallback, silently. Each uses its value up.</summary>
public static class JsExtensions
{
    public static bool AsBooleanOrDefault(this JsValue? value, bool defValue = false) =>
        value.AsBooleanOrNull() ?? defValue;

    public static int AsIntegerOrDefault(this JsValue? value, int defValue = 0) => value.AsIntegerOrNull() ?? defValue;

    public static long AsLongOrDefault(this JsValue? value, long defValue = 0) => value.AsLongOrNull() ?? defValue;

    public static float AsFloatOrDefault(this JsValue? value, float defValue = 0) =>
        (float?)value.AsNumberOrNull() ?? defValue;

    [return: NotNullIfNotNull(nameof(defValue))]
    public static string? AsStringOrDefault(this JsValue? value, string? defValue = null)
    {
        using (value)
            return value is { IsString: true } ? value.AsString() : defValue;
    }

    public static bool? AsBooleanOrNull(this JsValue? value)
    {
        using (value)
            return value is { IsBoolean: true } ? value.AsBoolean() : null;
    }

    public static double? AsNumberOrNull(this JsValue? value)
    {
        using (value)
            return value is { IsNumber: true } ? value.AsNumber() : null;
    }

    public static int? AsIntegerOrNull(this JsValue? value) => (int?)value.AsNumberOrNull();

    public static long? AsLongOrNull(this JsValue? value) => (long?)value.AsNumberOrNull();

    /// <summary>Takes a number written as text too.</summary>
    public static float? AsFloatOrNull(this JsValue? value)
    {
        if (value is not { IsString: true })
            return (float?)value.AsNumberOrNull();
        return float.TryParse(value.AsString(), NumberStyles.Any, CultureInfo.InvariantCulture, out var number)
            ? number
            : null;
    }

    /// <summary>A text that is no colour is clear; only what is no text is null.</summary>
    public static Color? AsColorOrNull(this JsValue? value)
    {
        if (value.AsStringOrDefault() is not { } text)
            return null;
        return text.StartsWith('#') && Color.TryHex(text, out var color) ? color : Color.Clear;
    }

    public static Color AsColorOrClear(this JsValue? value) => value.AsColorOrNull() ?? Color.Clear;

    /// <summary>Any number is taken as it is, and what is no number is 0. The fallback is for no value at
    /// all.</summary>
    public static T AsEnumOrDefault<T>(this JsValue? value, T defValue = default)
        where T : struct, Enum => value == null ? defValue : Unsafe.BitCast<int, T>(value.AsIntegerOrDefault());

    /// <summary>Null is not converted; undefined is.</summary>
    public static T? AsConverted<T>(this JsValue? value, Func<JsValue, T> convert)
    {
        using (value)
            return value is { IsNull: false } ? convert(value) : default;
    }

    /// <inheritdoc cref="AsConverted{T}(JsValue, Func{JsValue, T})"/>
    public static T? AsConverted<T>(this JsValue? value, IJsConverter<T> converter) =>
        value.AsConverted(converter.Convert);

    /// <summary>Neither null nor undefined is converted.</summary>
    public static T? AsOptional<T>(this JsValue value, Func<JsValue, T> convert)
    {
        using (value)
            return value.IsNullOrUndefined ? default : convert(value);
    }

    /// <summary>Null is an empty array, and an element that is null is not converted. Anything else that is no array
    /// fails.</summary>
    public static T[] AsArrayOf<T>(this JsValue? value, Func<JsValue, T> convert)
    {
        using (value)
        {
            using var list = value is { IsNull: false } ? value.AsArray() : null;
            if (list == null)
                return [];
            var elements = new T[list.Count];
            for (var i = 0; i < elements.Length; i++)
                elements[i] = list[i].AsConverted(convert)!;
            return elements;
        }
    }

    /// <summary>One element for each property of an object, from its name and value.</summary>
    public static T[] AsEntries<T>(this JsValue value, Func<string, JsValue, T> convert)
    {
        using (value)
        {
            using var map = value.AsDictionary();
            var elements = new T[map.Count];
            var count = 0;
            foreach (var (name, entry) in map)
                using (entry)
                    elements[count++] = convert(name, entry);
            return elements;
        }
    }
}
