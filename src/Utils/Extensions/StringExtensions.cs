using System.Text;

namespace Pexa.Utils.Extensions;

public static class StringExtensions
{
    public static readonly char[] BasePostfixes = ['K', 'M', 'B'];

    /// <summary>Shortens a large number: 1001 becomes 1K, 1,001,000 becomes 1M. The rest is cut off, not
    /// rounded.</summary>
    public static string IntToShortDisplayValue(this int value, char[] postfixes, bool addSpace)
    {
        var size = Math.Abs((long)value);
        var steps = 0;
        for (; size > 1000 && steps < postfixes.Length; steps++)
            size /= 1000;
        var number = value < 0 ? -size : size;
        return steps == 0 ? $"{number}"
            : addSpace ? $"{number} {postfixes[steps - 1]}"
            : $"{number}{postfixes[steps - 1]}";
    }

    /// <inheritdoc cref="IntToShortDisplayValue(int, char[], bool)"/>
    public static string IntToShortDisplayValue(this int value, bool addSpace) =>
        value.IntToShortDisplayValue(BasePostfixes, addSpace);

    /// <summary>Appends a progress such as "3 / 10", with optional markup before each of the three parts, and returns
    /// the whole text.</summary>
    public static string FormatProgress(
        this StringBuilder builder,
        int currentValue,
        int maxValue,
        string? currentPrefix = null,
        string? maxPrefix = null,
        string? separatorPrefix = null
    ) => builder.Append($"{currentPrefix}{currentValue} {separatorPrefix}/ {maxPrefix}{maxValue}").ToString();

    /// <summary>Appends a line that repeats one character, or nothing if <paramref name="count"/> is 0.</summary>
    public static void AppendSeparatorLine(this StringBuilder builder, char separator, int count)
    {
        if (count >= 1)
            builder.Append(separator, count).AppendLine();
    }
}
