/*
 * Turns a value into text with AsString and parses that text, so a boxed number and a string that
 * holds one take the same path. The conversions to numbers throw an ArgumentException when the
 * text doesn't parse, whereas AsBool falls back to the caller's default.
 */
namespace Kestro.Utils;

/// <summary>Converts a value of unknown type by its text. Numbers are parsed in the current culture.</summary>
public static class ObjectTypeExtensions
{
    /// <summary>
    /// Nothing is rounded: "2.5" or a number beyond the int range throws.
    /// </summary>
    public static int AsInt(this object value) =>
        int.TryParse(value.AsString(), out var number) ? number : throw Failed(value, "int");

    public static long AsLong(this object value) =>
        long.TryParse(value.AsString(), out var number) ? number : throw Failed(value, "long");

    public static double AsDouble(this object value) =>
        double.TryParse(value.AsString(), out var number) ? number : throw Failed(value, "double");

    public static float AsFloat(this object value) =>
        float.TryParse(value.AsString(), out var number) ? number : throw Failed(value, "float");

    /// <summary>
    /// Text such as "2" or "yes" gives the default, as only 0, 1, true and false are recognised.
    /// </summary>
    public static bool AsBool(this object value, bool defaultValue) =>
        value.AsString() switch
        {
            "0" => false,
            "1" => true,
            var text when text.Equals("false", StringComparison.OrdinalIgnoreCase) => false,
            var text when text.Equals("true", StringComparison.OrdinalIgnoreCase) => true,
            _ => defaultValue,
        };

    /// <summary>
    /// The fallback covers a ToString that returns null; the value itself must not be null.
    /// </summary>
    public static string AsString(this object value) => value.ToString() ?? "";

    static ArgumentException Failed(object value, string type) => new($"Cant convert [{value}] to {type}");
}
