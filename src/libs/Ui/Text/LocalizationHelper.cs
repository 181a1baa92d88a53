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

/// <summary>The steps from a key to the text that a label shows.</summary>
public static partial class LocalizationHelper
{
    /// <summary>Translators put it where a line of Thai may end.</summary>
    public const char THAI_LINE_BREAK = '\u2060';
    const string AsianMarks = "！？。…";
    const string LineEnds = " \u2060\0\n";
    const int LettersBetweenSpaces = 4;

    /// <summary>A missing key gives the provider's error text, followed by the arguments.</summary>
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

    /// <summary>A text that doesn't fit its arguments is reported, and stays as it is.</summary>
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

    /// <summary>Tags keep their case.</summary>
    public static string UpdateTextCase(string localization, LocalizationTextCase localizationTextCase) =>
        localizationTextCase switch
        {
            LocalizationTextCase.None => localization,
            LocalizationTextCase.Upper => OutsideTags().Replace(localization, words => words.Value.ToUpperInvariant()),
            LocalizationTextCase.Lower => OutsideTags().Replace(localization, words => words.Value.ToLowerInvariant()),
            _ => throw new ArgumentOutOfRangeException(nameof(localizationTextCase)),
        };

    /// <summary>Cuts long lines after a space, into no more pieces than their length needs.</summary>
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

    /// <summary>Puts a space after the ends of sentences, unless they are very short.</summary>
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

    /// <summary>Ends lines that were broken within a word at their last marker instead.</summary>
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

    /// <summary>The marker after which a line should end; -1 when all are fine.</summary>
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
        for (var left = (line.Length - 1) / maxLength; left > 0; left--)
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
