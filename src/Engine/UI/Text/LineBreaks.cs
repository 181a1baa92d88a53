using ICU4N.Globalization;
using ICU4N.Text;

namespace Engine.UI;

/// <summary>Finds where a line may end. In most scripts that follows from the characters. Thai has no spaces between
/// words, so a dictionary is needed.</summary>
static class LineBreaks
{
    /// <summary>Characters that never begin a line.</summary>
    const string NotFirst =
        "、。，．・：；！？ー）］｝〕〉》」』】’”ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ々…‥%)]}!?,.:;'\"";

    /// <summary>Characters that never end a line.</summary>
    const string NotLast = "（［｛〔〈《「『【‘“([{$¥€£";

    static BreakIterator? dictionary;

    /// <summary>Sets <paramref name="breaks"/> for each character that may begin a line. Spaces are left out, since a
    /// line may always end at one.</summary>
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
            var before = text[i - 1];
            var after = text[i];
            breaks[i] =
                before is '-' or '\u200b' or '–' or '/' && !char.IsAsciiDigit(after)
                || (IsWide(before) || IsWide(after))
                    && after != ' '
                    && !char.IsLowSurrogate(after)
                    && !NotFirst.Contains(after)
                    && !NotLast.Contains(before)
                    && !(IsKatakana(before) && IsKatakana(after));
        }
    }

    static void FindWords(ReadOnlySpan<char> text, Span<bool> breaks)
    {
        var words = dictionary ??= BreakIterator.GetLineInstance(new UCultureInfo("th"));
        words.SetText(text.ToString());
        for (var index = words.Next(); index != BreakIterator.Done && index < text.Length; index = words.Next())
            breaks[index] = true;
    }

    static bool IsThai(char letter) => letter is >= '\u0e00' and <= '\u0e7f';

    /// <summary>Katakana, its small letters and long marks, but not the dot between two words. A run of them is one
    /// word.</summary>
    static bool IsKatakana(char letter) => letter is >= '\u30a1' and <= '\u30ff' and not '・';

    /// <summary>Chinese and Japanese characters, between which a line may end. Korean keeps its words
    /// together.</summary>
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
