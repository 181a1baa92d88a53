using System.Globalization;

namespace Engine.Netcode;

/// <summary>The quality of a simulated connection, in each direction. Times are in seconds.</summary>
/// <param name="Jitter">The greatest difference of a packet's delay from <paramref name="Delay"/>. If it is large,
/// packets overtake each other.</param>
/// <param name="Loss">The share of packets that are lost.</param>
/// <param name="Doubles">The share of packets that arrive twice.</param>
public sealed record LineQuality(double Delay = 0, double Jitter = 0, double Loss = 0, double Doubles = 0)
{
    public static LineQuality Good { get; } = new(0.04, 0.01, 0.002);
    public static LineQuality Bad { get; } = new(0.1, 0.025, 0.02);
    public static LineQuality Awful { get; } = new(0.2, 0.05, 0.1, 0.05);

    /// <summary>Between these two times nothing arrives. They are counted from the creation of the
    /// connection.</summary>
    public (double From, double To) Cut { get; init; }

    /// <summary>Reads "good", "bad", "awful", "cut:20-22", or several of these separated by commas. Returns null for
    /// anything else.</summary>
    public static LineQuality? Parse(string text)
    {
        var line = new LineQuality();
        foreach (var word in text.Split(','))
        {
            var named = word switch
            {
                "good" => Good,
                "bad" => Bad,
                "awful" => Awful,
                _ => null,
            };
            if (named != null)
                line = named with { Cut = line.Cut };
            else if (
                word.Split(':', '-') is ["cut", var from, var to]
                && Seconds(from) is { } start
                && Seconds(to) is { } end
                && start < end
            )
                line = line with { Cut = (start, end) };
            else
                return null;
        }

        return line;
    }

    static double? Seconds(string text) =>
        double.TryParse(text, NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out var seconds)
            ? seconds
            : null;
}
