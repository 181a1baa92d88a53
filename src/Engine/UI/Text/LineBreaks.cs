using ICU4N.Globalization;
using ICU4N.Text;

namespace Engine.UI;

/// <summary>Where a line may end. Most scripts follow from their letters; Thai writes no spaces between words, so a dictionary
/// finds them.</summary>
static class LineBreaks
{
    const string NotFirst =
        "、。，．・：；！？ー）］｝〕〉》」』】’”ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ々…‥%)]}!?,.:;'\"";
    const string NotLast = "（［｛〔〈《「『【‘“([{$¥€£";

    static BreakIterator? dictionary;

    /// <summary>Marks each character before which a line may begin, but for spaces, which end words anyway.</summary>
    public static void Find(ReadOnlySpan<char> text, Span<bool> breaks)
    {
        breaks.Clear();
        for (var i = 1; i < text.Length; i++)
        {
            if (IsThai(text[i]) && IsThai(text[i - 1]))
            {
                var from = i - 1;
                while (i < text.Length && IsThai(text[i]))
                    i++;
                FindWords(text[from..i], breaks[from..i]);
                continue;
            }
            var (before, after) = (text[i - 1], text[i]);
            breaks[i] =
                before is '-' or '\u200b' or '–' or '/' && !char.IsAsciiDigit(after)
                || (IsWide(before) || IsWide(after))
                    && after != ' '
                    && !char.IsLowSurrogate(after)
                    && !NotFirst.Contains(after)
                    && !NotLast.Contains(before);
        }
    }

    static void FindWords(ReadOnlySpan<char> text, Span<bool> breaks)
    {
        var words = dictionary ??= BreakIterator.GetLineInstance(new UCultureInfo("th"));
        words.SetText(text.ToString());
        for (var at = words.Next(); at != BreakIterator.Done && at < text.Length; at = words.Next())
            breaks[at] = true;
    }

    static bool IsThai(char letter) => letter is >= '\u0e00' and <= '\u0e7f';

    /// <summary>Chinese and Japanese; Korean keeps its words together.</summary>
    static bool IsWide(char letter) =>
        letter
            is >= '\u2e80'
                and <= '\ua4cf'
                and not (>= '\u3130' and <= '\u318f')
                or >= '\uf900'
                and <= '\ufaff'
                or >= '\uff00'
                and <= '\uff60'
                or >= '\ud840'
                and <= '\ud87f';
}
