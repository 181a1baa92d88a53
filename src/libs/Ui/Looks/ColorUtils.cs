namespace Kestro.UI;

public static class ColorExtensions
{
    /// <summary>Returns whether two colours are approximately equal, ignoring alpha.</summary>
    public static bool EqualsEps(this Color color, Color other, float eps)
    {
        var difference = Vector4.Abs((Vector4)color - other);
        return difference.X <= eps && difference.Y <= eps && difference.Z <= eps;
    }
}

public static class ColorUtils
{
    public static Color FromHtmlString(string text)
    {
        if (!TryParseHtml(text, out var color))
            Log.Error($"Color parse from {text} failed!");
        return color;
    }

    /// <summary>Parses a hexadecimal colour with a hash sign, or the name of a colour.</summary>
    public static bool TryParseHtml(string text, out Color color)
    {
        if (text.StartsWith('#'))
            return Color.TryHex(text, out color);
        var named = System.Drawing.Color.FromName(text);
        color = IntToColor(named.ToArgb()).WithAlpha(named.A / 255f);
        return named.IsKnownColor;
    }

    public static string ColorToHex(Color color) =>
        $"{(byte)color.Packed:X2}{(byte)(color.Packed >> 8):X2}{(byte)(color.Packed >> 16):X2}";

    /// <summary>Parses a hexadecimal colour; returns white if it has fewer than six digits.</summary>
    public static Color HexToColor(string hex)
    {
        hex = hex.Replace("#", "");
        return hex.Length < 6 ? Color.White : Color.Hex(hex.Length == 8 ? hex : hex[..6]);
    }

    public static Color IntToColor(int value) =>
        new((value >> 16 & 255) / 255f, (value >> 8 & 255) / 255f, (value & 255) / 255f);

    public static int ColorToInt(Color color) =>
        ((int)(color.R * 255) << 16) + ((int)(color.G * 255) << 8) + (int)(color.B * 255);
}
