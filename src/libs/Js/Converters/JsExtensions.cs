using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Runtime.CompilerServices;
using Engine.Rendering;
using JSBridge;

namespace JsTools;

/// <summary>Methods that read a value and return a fallback, without an error, if it has the wrong type. Each method
/// consumes its value.</summary>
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

    /// <summary>Reads a number, which may also be written as text.</summary>
    public static float? AsFloatOrNull(this JsValue? value)
    {
        if (value is not { IsString: true })
            return (float?)value.AsNumberOrNull();
        return float.TryParse(value.AsString(), NumberStyles.Any, CultureInfo.InvariantCulture, out var number)
            ? number
            : null;
    }

    /// <summary>Reads a colour. A text that is not a colour gives a transparent colour; a value that is not a text
    /// gives null.</summary>
    public static Color? AsColorOrNull(this JsValue? value)
    {
        if (value.AsStringOrDefault() is not { } text)
            return null;
        return text.StartsWith('#') && Color.TryHex(text, out var color) ? color : Color.Clear;
    }

    public static Color AsColorOrClear(this JsValue? value) => value.AsColorOrNull() ?? Color.Clear;

    /// <summary>Reads an enumeration value. Any number is accepted, and a value that is not a number gives 0. The
    /// fallback is returned only if there is no value at all.</summary>
    public static T AsEnumOrDefault<T>(this JsValue? value, T defValue = default)
        where T : struct, Enum => value == null ? defValue : Unsafe.BitCast<int, T>(value.AsIntegerOrDefault());

    /// <summary>Converts a value unless it is null. Undefined is converted.</summary>
    public static T? AsConverted<T>(this JsValue? value, Func<JsValue, T> convert)
    {
        using (value)
            return value is { IsNull: false } ? convert(value) : default;
    }

    /// <inheritdoc cref="AsConverted{T}(JsValue, Func{JsValue, T})"/>
    public static T? AsConverted<T>(this JsValue? value, IJsConverter<T> converter) =>
        value.AsConverted(converter.Convert);

    /// <summary>Converts a value unless it is null or undefined.</summary>
    public static T? AsOptional<T>(this JsValue value, Func<JsValue, T> convert)
    {
        using (value)
            return value.IsNullOrUndefined ? default : convert(value);
    }

    /// <summary>Converts the elements of an array except those that are null. Null gives an empty array; any other
    /// value that is not an array causes an error.</summary>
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

    /// <summary>Converts each property of an object from its name and value.</summary>
    public static T[] AsEntries<T>(this JsValue value, Func<string, JsValue, T> convert)
    {
        using (value)
        {
            if (!value.IsObject)
                throw new JSException("The value is not an object");
            using var names = value.GetPropertyNames();
            var elements = new T[names.GetArrayLength()];
            for (var i = 0; i < elements.Length; i++)
            {
                var name = names.GetArrayElement(i).AsString();
                using var entry = value.Get(name);
                elements[i] = convert(name, entry);
            }
            return elements;
        }
    }
}
