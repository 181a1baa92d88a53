using System.Text.RegularExpressions;

namespace Kestro.UI.Base;

/// <summary>Tools for proofreading texts.</summary>
public static partial class LocalizationUtils
{
    /// <summary>Checks whether all tags are closed. The returned text is empty unless tags were removed from
    /// it.</summary>
    public static (bool isValid, string text) ProtectFromInvalidMarkup(string text, bool deleteInvalidMarkup)
    {
        var open = new Dictionary<string, int>();
        foreach (Match tag in Tag().Matches(text))
        {
            var name = tag.Groups[1].Value;
            if (tag.ValueSpan.EndsWith("/>") || name == "sprite")
                continue;
            open[name] = open.GetValueOrDefault(name) + (tag.ValueSpan.StartsWith("</") ? -1 : 1);
            if (open[name] < 0)
                break;
        }
        if (open.Values.All(count => count == 0))
            return (true, "");
        Log.Error($"Invalid text markup: \"{text}\"{(deleteInvalidMarkup ? ". Tags will be deleted" : "")}");
        return (false, deleteInvalidMarkup ? Tag().Replace(text, "") : "");
    }

    /// <summary>Colours the letter before each position where a line may end.</summary>
    public static string HighlightThaiLineBreaks(string locale)
    {
        for (var i = 0; i < locale.Length - 1; i++)
        {
            if (locale[i] == '<')
            {
                var closing = locale.IndexOf("</", i + 1, StringComparison.Ordinal);
                i = closing < 0 ? -1 : locale.IndexOf('>', closing);
                if (i < 0)
                    break;
                continue;
            }
            locale = ColorifySymbol(locale, LocalizationHelper.THAI_LINE_BREAK, ref i, "#FF0000");
            locale = ColorifySymbol(locale, ' ', ref i, "#FFFF00");
            locale = ColorifySymbol(locale, '\n', ref i, "#FFFF00");
        }
        return locale;
    }

    /// <summary>Colours the letter at an index if the symbol follows it, and moves the index to the end of the inserted
    /// text.</summary>
    public static string ColorifySymbol(string text, char symbol, ref int index, string color)
    {
        if (text[index + 1] != symbol)
            return text;
        var colored = $"{text[..index]}<color={color}>{text[index]}</color>{text[(index + 1)..]}";
        index += colored.Length - text.Length;
        return colored;
    }

    [GeneratedRegex(@"<\/?(\w+).*?>", RegexOptions.IgnoreCase | RegexOptions.Multiline)]
    private static partial Regex Tag();
}
