using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;
using Kestro.Localization;

namespace Kestro.UI.Base;

public enum LocalizationTextCase
{
    None,
    Upper,
    Lower,
}

/// <summary>The steps that turn a localization key into the text that a label shows.</summary>
public static partial class LocalizationHelper
{
    /// <summary>Marker that translators put where a line of Thai text may end.</summary>
    public const char THAI_LINE_BREAK = '\u2060';
    const string AsianMarks = "！？。…";
    const string LineEnds = " \u2060\0\n";
    const int LettersBetweenSpaces = 4;

    /// <summary>Looks up the text of a key and fills in the arguments. For a missing key the result is the provider's
    /// error text followed by the arguments.</summary>
    public static bool TryLocalizeText(
        ILocalizationProvider provider,
        string? alias,
        string[]? args,
        out string localization
    )
    {
        localization = "";
        if (string.IsNullOrEmpty(alias))
            return false;
        localization = provider.Get(alias).Value;
        if (args is { Length: > 0 })
        {
            var isMissing = !localization.Contains('{') && !provider.Contains(alias);
            localization = isMissing ? $"{localization} args: {string.Join(", ", args)}" : Format(localization, args);
        }
        if (provider.CurrentLocalizationSettings?.GetValueOrDefault(provider.Language)?.IsHieroglyphic() == true)
            localization = FormatAsianLanguageString(localization);
        return true;
    }

    /// <summary>Fills the arguments into a text. If the text doesn't fit its arguments, an error is logged and the text
    /// is returned unchanged.</summary>
    public static string Format(string text, string[] args)
    {
        try
        {
            return string.Format(CultureInfo.InvariantCulture, text, args);
        }
        catch (FormatException error)
        {
            Log.Once(LogLevel.Error, $"{text} {error.Message}\n{error.StackTrace}");
            return text;
        }
    }

    /// <summary>Changes the case of a text but not of its tags.</summary>
    public static string UpdateTextCase(string localization, LocalizationTextCase localizationTextCase) =>
        localizationTextCase switch
        {
            LocalizationTextCase.None => localization,
            LocalizationTextCase.Upper => OutsideTags().Replace(localization, words => words.Value.ToUpperInvariant()),
            LocalizationTextCase.Lower => OutsideTags().Replace(localization, words => words.Value.ToLowerInvariant()),
            _ => throw new ArgumentOutOfRangeException(nameof(localizationTextCase)),
        };

    /// <summary>Breaks long lines after a space, into no more pieces than their length requires.</summary>
    public static string WordWrap(int maxLineLength, string text) =>
        maxLineLength < 1
            ? text
            : string.Join('\n', text.ReplaceLineEndings("\n").Split('\n').SelectMany(line => Cut(line, maxLineLength)));

    public static string BakeLineBreak(IReadOnlyList<int> starts, string text)
    {
        for (var i = starts.Count - 1; i > 0; i--)
            text = text.Insert(starts[i], "\n");
        return text;
    }

    /// <summary>Inserts a space after the end of each sentence, except after very short ones.</summary>
    public static string FormatAsianLanguageString(string localeString)
    {
        var text = new StringBuilder(localeString);
        var lastSpace = 0;
        for (var i = 0; i < text.Length; i++)
        {
            if (i - lastSpace < LettersBetweenSpaces || !AsianMarks.Contains(text[i]))
                continue;
            lastSpace = i + 1;
            text.Insert(lastSpace, ' ');
        }
        return text.ToString();
    }

    /// <summary>Finds lines that were broken in the middle of a word and ends them at their last marker
    /// instead.</summary>
    public static string UpdateThaiLineBreaks(string text, Action<string> layOut, Func<IReadOnlyList<int>> lineStarts)
    {
        if (!text.Contains(THAI_LINE_BREAK))
            return text;
        while (true)
        {
            layOut(text);
            var marker = FindThaiLineBreak(lineStarts(), text);
            if (marker < 0 || text[marker + 1] == '\n')
                return text;
            text = text.Insert(marker + 1, "\n");
        }
    }

    /// <summary>Returns the index of the marker after which a line should end, or -1 when all lines are fine.</summary>
    public static int FindThaiLineBreak(IReadOnlyList<int> starts, string text)
    {
        for (var i = 0; i + 1 < starts.Count; i++)
        {
            var last = starts[i + 1] - 1;
            if (starts[i] < 0 || last < 0)
                return -1;
            if (!LineEnds.Contains(text[last]) && GetBreakIndex(text, starts[i], last) is > 0 and var marker)
                return marker;
        }
        return -1;
    }

    public static int GetBreakIndex(string locale, int start, int end) =>
        end > start ? locale.LastIndexOf(THAI_LINE_BREAK, end - 1, end - start) : -1;

    static IEnumerable<string> Cut(string line, int maxLength)
    {
        var start = 0;
        for (var pieces = (line.Length - 1) / maxLength; pieces > 0; pieces--)
        {
            var space = line.LastIndexOf(' ', Math.Min(start + maxLength, line.Length - 1));
            if (space < start)
                break;
            yield return line[start..(space + 1)];
            start = space + 1;
        }
        yield return line[start..];
    }

    [GeneratedRegex("(?<=^|>)[^<]+")]
    private static partial Regex OutsideTags();
}
