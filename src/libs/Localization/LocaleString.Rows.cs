/*
 * Wraps a text into rows, word by word. SplitByRows inserts the replacements, ExtractTextKeys
 * shortens the remaining placeholders before they are measured, SplitUnit.Split yields the words,
 * and UpdateImageKeys turns the numbers into image placeholders. The instance itself stays
 * unchanged; the result is a new LocaleString, whose constructor trims the outer spaces and line
 * breaks.
 */
using System.Text;
using System.Text.RegularExpressions;

namespace Kestro.Localization;

public sealed partial class LocaleString
{
    /// <summary>Breaks the text into rows with a limited number of characters. An image counts as three
    /// characters.</summary>
    public LocaleString SplitByRows(int symbolsInLine, params string[] lastReplacement)
    {
        var text = Value.Replace("\\n", "\n");
        for (var i = 0; i < lastReplacement.Length; i++)
            if (Value.Contains($"{{{i}}}"))
                text = text.Replace($"{{{i}}}", lastReplacement[i]);

        var rows = new StringBuilder(" ");
        var length = 0;
        foreach (var unit in SplitUnit.Split(ExtractTextKeys(text)))
        {
            // The length includes a space after each word, so a row shows at most symbolsInLine -
            // 1 characters. With a limit of 10, "world abc" still fits, as 6 + 1 + 3 = 10. A word
            // that is too long isn't cut but gets a row of its own.
            var overflows = length + 1 + unit.content.Length > symbolsInLine;
            if (overflows)
                EndRow();
            rows.Append(unit.content).Append(' ');
            length += unit.content.Length + 1;
            if (unit.newLine && !overflows)
                EndRow();
        }
        return new LocaleString(UpdateImageKeys(rows.ToString(), lastReplacement.Length));

        void EndRow()
        {
            while (rows.Length > 0 && rows[^1] == ' ')
                rows.Length--;
            rows.Append('\n');
            length = 0;
        }
    }

    /// <summary>Replaces each placeholder by its number only, so that its length matches the small image that it stands
    /// for.</summary>
    static string ExtractTextKeys(string text) =>
        BraceGroup()
            .Replace(text, group => "{" + group.Value.Trim('{', '}').Replace(ImageMark, "").Split(':')[0] + "}");

    /// <summary>
    /// With a count of 2, {1} becomes {image1:row} whatever scale it had, while {2} stays as it is.
    /// </summary>
    static string UpdateImageKeys(string text, int count)
    {
        for (var i = 0; i < count; i++)
            text = text.Replace($"{{{i}}}", $"{{{ImageMark}{i}:row}}");
        return text;
    }

    [GeneratedRegex(@"\{[^{}]*\}")]
    private static partial Regex BraceGroup();

    /// <summary>A word, and whether a line ends after it.</summary>
    public readonly record struct SplitUnit(bool newLine, string content)
    {
        public static IEnumerable<SplitUnit> Split(string text)
        {
            text = text.Trim('\n', ' ');
            // Without this, "a\n b" would lose its line break, because the break would end the
            // part "a\n" and no word would follow it there. Each pass removes one space per break,
            // hence the loop.
            while (text.Contains("\n "))
                text = text.Replace("\n ", "\n");
            foreach (var part in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            {
                var words = part.Split('\n', StringSplitOptions.RemoveEmptyEntries);
                for (var i = 0; i < words.Length; i++)
                    yield return new SplitUnit(newLine: i < words.Length - 1, words[i]);
            }
        }
    }
}
