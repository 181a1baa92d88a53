using System.Text;

namespace Pexa.Utils.Extensions;

public static class StringExtensions
{
    public static readonly char[] BasePostfixes = ['K', 'M', 'B'];

    /// <summary>A large number in short: 1001 is 1K, 1,001,000 is 1M. What is cut off is not rounded.</summary>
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

    /// <summary>Appends "3 / 10", with markup before each of the three, and returns the whole text.</summary>
    public static string FormatProgress(
        this StringBuilder builder,
        int currentValue,
        int maxValue,
        string? currentPrefix = null,
        string? maxPrefix = null,
        string? separatorPrefix = null
    ) => builder.Append($"{currentPrefix}{currentValue} {separatorPrefix}/ {maxPrefix}{maxValue}").ToString();

    /// <summary>Appends a line of one character, or nothing when it would be empty.</summary>
    public static void AppendSeparatorLine(this StringBuilder builder, char separator, int count)
    {
        if (count >= 1)
            builder.Append(separator, count).AppendLine();
    }
}
