using System.Globalization;
using System.Net;
using System.Text;
using Engine.Hosting;

namespace Kestro.Utils;

/// <summary>Converts texts to values and back, independent of the device's culture, and splits or shortens
/// texts.</summary>
public static class StringExtensions
{
    static readonly CultureInfo Invariant = CultureInfo.InvariantCulture;
    static readonly string[] AmericanDates =
    [
        "M/d/yyyy h:mm:ss tt",
        "M/d/yyyy h:mm tt",
        "M/d/yyyy H:mm:ss",
        "M/d/yyyy H:mm",
        "M/d/yyyy",
    ];

    public static double ParseDouble(this string text) => double.Parse(text, NumberStyles.Float, Invariant);

    public static float ParseFloat(this string text) => float.Parse(text, NumberStyles.Float, Invariant);

    public static bool TryParseDouble(this string? text, out double number) =>
        double.TryParse(text, NumberStyles.Float, Invariant, out number);

    public static bool TryParseFloat(this string? text, out float number) =>
        float.TryParse(text, NumberStyles.Float, Invariant, out number);

    public static bool TryParseInt(this string? text, out int number) =>
        int.TryParse(text, NumberStyles.Integer, Invariant, out number);

    public static bool ParseBool(this string text) => bool.Parse(text);

    /// <summary>Parses a boolean. Besides true and false it accepts T, F, 1 and 0.</summary>
    public static bool BoolTryParseExtended(this string? target, out bool value)
    {
        value = target.EqualsAny("t", "1");
        return value || target.EqualsAny("f", "0") || bool.TryParse(target, out value);
    }

    public static T ParseEnum<T>(this string? strEnumValue, T defaultValue)
        where T : struct, Enum => Enum.TryParse<T>(strEnumValue, true, out var value) ? value : defaultValue;

    /// <summary>Parses a date in the standard formats or with the month first. Returns the earliest possible date if
    /// the text is invalid.</summary>
    public static DateTime TryParseDateTime(this string? input) =>
        DateTime.TryParseExact(input, AmericanDates, Invariant, DateTimeStyles.AllowWhiteSpaces, out var date)
        || DateTime.TryParse(input, Invariant, DateTimeStyles.AllowWhiteSpaces, out date)
            ? date
            : default;

    /// <summary>Parses an address and a port separated by a colon. Returns null if the address is invalid.</summary>
    public static IPEndPoint? ToIPEndPoint(this string ip)
    {
        var parts = ip.Split(':');
        return IPAddress.TryParse(parts[0], out var address) ? new IPEndPoint(address, int.Parse(parts[1])) : null;
    }

    public static string ToBase64(this byte[]? binary) => Convert.ToBase64String(binary ?? []);

    public static string ToBase64(this byte[]? binary, int offset, int count) =>
        binary == null ? "" : Convert.ToBase64String(binary, offset, count);

    /// <summary>Decodes a base64 text, ignoring white space and missing padding. An invalid text is logged and gives
    /// null.</summary>
    public static byte[]? FromBase64(this string text)
    {
        var clean = text.RemoveWhiteSpaces();
        clean = clean.PadRight((clean.Length + 3) / 4 * 4, '=');
        try
        {
            return Convert.FromBase64String(clean);
        }
        catch (FormatException)
        {
            Log.Error($"Cannot convert from base64: {clean}");
            return null;
        }
    }

    public static byte[] FromHex(this string hex) => Convert.FromHexString(hex.AsSpan(0, hex.Length / 2 * 2));

    public static bool IsNullOrEmpty(this string? value) => string.IsNullOrEmpty(value);

    public static bool EqualsAny(this string? target, params IEnumerable<string> texts) =>
        texts.Any(text => string.Equals(text, target, StringComparison.OrdinalIgnoreCase));

    public static string? Truncate(this string? value, int maxLength) =>
        string.IsNullOrEmpty(value) || value.Length <= maxLength ? value : value[..maxLength];

    public static string PascalCaseToCamelCase(this string? str) => str == null ? "" : char.ToLower(str[0]) + str[1..];

    public static string RemoveWhiteSpaces(this string self) =>
        string.Concat(self.Where(sign => !char.IsWhiteSpace(sign)));

    public static string[] Slice(this string self, int charsPerBlock) =>
        [.. self.Chunk(Math.Max(charsPerBlock, 1)).Select(block => new string(block))];

    /// <summary>Splits a text and returns the delimiters too, in order, but no empty pieces.</summary>
    public static IEnumerable<string> SplitAndKeep(this string s, params char[] delims)
    {
        var start = 0;
        while (s.IndexOfAny(delims, start) is >= 0 and var index)
        {
            if (index > start)
                yield return s[start..index];
            yield return s[index].ToString();
            start = index + 1;
        }
        if (start < s.Length)
            yield return s[start..];
    }

    public static string ToStringArray(this IReadOnlyCollection<string?>? texts) =>
        $"[{string.Join(", ", texts ?? [])}]";

    public static string AsString<T>(this IList<T> list) => string.Join("," + Environment.NewLine, list);

    public static string AsString<TKey, TValue>(this IDictionary<TKey, TValue> dictionary) =>
        string.Join("," + Environment.NewLine, dictionary.Select(entry => $"{entry.Key} : {entry.Value}"));

    public static void AppendLineFormat(this StringBuilder builder, string format, params object?[] values) =>
        builder.AppendFormat(format, values).AppendLine();

    public static void AppendKeyValue(this StringBuilder builder, string key, object? value) =>
        builder.Append(key).Append(" : ").Append(value).AppendLine();
}

public static class StringUtils
{
    /// <summary>Returns the text, or its interned instance, which the whole program shares.</summary>
    public static string GetStringOrInternString(string? str, bool internString) =>
        str == null ? ""
        : internString ? string.Intern(str)
        : str;
}
