using System.Text;
using System.Text.RegularExpressions;

namespace Kestro.Localization;

public sealed partial class LocaleString
{
    /// <summary>Breaks the text into rows of at most so many characters. A picture counts as three.</summary>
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

    /// <summary>Shortens each mark to its number, so that it is measured as the small thing that it stands
    /// for.</summary>
    static string ExtractTextKeys(string text) =>
        BraceGroup()
            .Replace(text, group => "{" + group.Value.Trim('{', '}').Replace(ImageMark, "").Split(':')[0] + "}");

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
