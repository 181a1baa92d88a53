using System.Globalization;
using System.Numerics;
using Newtonsoft.Json;

namespace Engine.Rendering;

/// <summary>A colour as it is authored: red, green and blue as shown on a screen (not linear light), and alpha, which
/// is not multiplied in. The values go from 0 to 1, or higher for something that shines.</summary>
[JsonConverter(typeof(ColorJson))]
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    public static readonly Color White = new(1, 1, 1),
        Black = new(0, 0, 0),
        Clear = new(0, 0, 0, 0);

    /// <summary>Reads "#rgb", "#rrggbb" or "#rrggbbaa". The # may be left out.</summary>
    public static Color Hex(string text) =>
        TryHex(text, out var color)
            ? color
            : throw new FormatException($"'{text}' is no colour. Write it like #ffcc00.");

    public static bool TryHex(string text, out Color color)
    {
        var digits = text.TrimStart('#');
        if (digits.Length is 3 or 4)
            digits = string.Concat(digits.Select(digit => new string(digit, 2)));
        if (digits.Length == 6)
            digits += "ff";
        var good =
            uint.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var value)
            && digits.Length == 8;
        color = good
            ? new Color(
                (value >> 24) / 255f,
                (value >> 16 & 255) / 255f,
                (value >> 8 & 255) / 255f,
                (value & 255) / 255f
            )
            : default;
        return good;
    }

    /// <summary>The colour as four bytes in the order R, G, B, A.</summary>
    public uint Packed => Byte(R) | Byte(G) << 8 | Byte(B) << 16 | Byte(A) << 24;

    public static Color Unpack(uint value) =>
        new((value & 255) / 255f, (value >> 8 & 255) / 255f, (value >> 16 & 255) / 255f, (value >> 24) / 255f);

    public Color WithAlpha(float alpha) => this with { A = alpha };

    public Color Lighter(float amount) => Lerp(this, White.WithAlpha(A), amount);

    public Color Darker(float amount) => Lerp(this, Black.WithAlpha(A), amount);

    public static Color Lerp(Color a, Color b, float t) => Vector4.Lerp(a, b, t);

    public static implicit operator Vector4(Color color) => new(color.R, color.G, color.B, color.A);

    public static implicit operator Color(Vector4 value) => new(value.X, value.Y, value.Z, value.W);

    static uint Byte(float channel) => (uint)(Math.Clamp(channel, 0, 1) * 255 + 0.5f);
}

/// <summary>Reads and writes colours as "#rrggbb" in authored files.</summary>
public sealed class ColorJson : JsonConverter<Color>
{
    public override Color ReadJson(
        JsonReader reader,
        Type type,
        Color existing,
        bool hasExisting,
        JsonSerializer serializer
    ) =>
        reader.Value is string text && Color.TryHex(text, out var color)
            ? color
            : throw new JsonSerializationException($"'{reader.Value}' is no colour. Write it like \"#ffcc00\".");

    public override void WriteJson(JsonWriter writer, Color value, JsonSerializer serializer) =>
        writer.WriteValue(
            $"#{(byte)value.Packed:x2}{(byte)(value.Packed >> 8):x2}{(byte)(value.Packed >> 16):x2}{(byte)(value.Packed >> 24):x2}"
        );
}
