/*
 * Converts the engine's colours from and to JSON text for Newtonsoft.Json. Writing gives eight hex
 * digits, which the first branch of ReadJson accepts again.
 */
using Newtonsoft.Json;
using Color = Engine.Rendering.Color;

namespace Pexa.Meta.Configs;

/// <summary>Reads colours that are given as "#RRGGBBAA" or by name. Any other text gives transparent black.</summary>
public sealed class ColorConverter : JsonConverter
{
    public override bool CanConvert(Type objectType) => objectType == typeof(Color) || objectType == typeof(Color?);

    public override object ReadJson(
        JsonReader reader,
        Type objectType,
        object? existingValue,
        JsonSerializer serializer
    )
    {
        var text = reader.Value?.ToString() ?? "";
        // Six digits are accepted too. "#FFF" is too short and goes on to the search by name.
        if (text is ['#', .. { Length: 6 or 8 } digits] && digits.All(char.IsAsciiHexDigit))
            return Color.Hex(text);
        var named = System.Drawing.Color.FromName(text);
        return new Color(named.R / 255f, named.G / 255f, named.B / 255f, named.A / 255f);
    }

    public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer)
    {
        var color = (Color)value!;
        writer.WriteValue($"#{Byte(color.R):X2}{Byte(color.G):X2}{Byte(color.B):X2}{Byte(color.A):X2}");
    }

    /// <summary>
    /// Clamping keeps the result within two hex digits: 1.2 becomes 255, or "FF", and 0.5 becomes
    /// 128, or "80".
    /// </summary>
    static int Byte(float channel) => (int)MathF.Round(Math.Clamp(channel, 0, 1) * 255);
}
