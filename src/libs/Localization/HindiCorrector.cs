using System.Text;

namespace Kestro.Localization;

/// <summary>Prepares Hindi texts for renderers that draw each letter separately. It replaces letters that must be
/// joined by ready-made glyphs, which a special font has in its private-use area. The game's own labels join letters
/// themselves and must not get such a text.</summary>
public static class HindiCorrector
{
    /// <summary>Letters of a text and the glyphs that replace them.</summary>
    public readonly record struct GSUB(string source, string dest);

    const char Virama = '\u094d',
        Nukta = '\u093c',
        ShortI = '\u093f',
        ShortIGlyph = '\uf320',
        RephaGlyph = '\uf600';

    /// <summary>Letter combinations in the order of their replacement. Longer ones come before shorter ones that they
    /// contain.</summary>
    const string Clusters = """
        क्ति ट्टि ड्डि ट्ट ड्ड द्ध द्व द्द क्र
        ग्र त्र द्र ध्र प्र ब्र भ्र म्र श्र स्र ह्र द्य द्म द्भ द्ग क्ष ज्ञ
        ट्ठि ट्ठ ड्ढि ड्ढ
        क्यि क्य क्लि क्ल क्सि क्स ख्यि ख्य ग्यि ग्य ग्नि ग्न ग्लि ग्ल च्चि च्च च्छि च्छ ज्जि ज्ज ज्यि ज्य
        ञ्चि ञ्च ण्डि ण्ड ण्टि ण्ट ण्यि ण्य त्ति त्त त्यि त्य त्मि त्म त्नि त्न त्वि त्व त्सि त्स थ्यि थ्य
        ध्यि ध्य ध्वि ध्व न्ति न्त न्दि न्द न्धि न्ध न्नि न्न न्मि न्म न्यि न्य प्ति प्त प्यि प्य प्लि प्ल
        ब्दि ब्द भ्यि भ्य म्पि म्प म्बि म्ब म्मि म्म म्यि म्य ल्लि ल्ल ल्यि ल्य व्यि व्य श्चि श्च श्वि श्व
        ष्टि ष्ट ष्ठि ष्ठ स्ति स्त
        र्कि र्क र्गि र्ग र्जि र्ज र्णि र्ण र्ति र्त र्थि र्थ र्दि र्द र्धि र्ध र्पि र्प र्बि र्ब र्भि र्भ
        र्मि र्म र्यि र्य र्वि र्व र्शि र्श
        क्त क़ ख़ ग़ ज़ ड़ ढ़ फ़ य़ रु रू
        """;

    public static IReadOnlyList<GSUB> gsub { get; } =
    [
        .. Clusters
            .Split((char[])[' ', '\r', '\n'], StringSplitOptions.RemoveEmptyEntries)
            .Select(cluster => new GSUB(cluster, GlyphsOf(cluster))),
    ];

    public static string Correct(string text)
    {
        var corrected = new StringBuilder(text);
        foreach (var (source, dest) in gsub)
            corrected.Replace(source, dest);
        // The short i is written before the letter that it follows in the text.
        for (var i = 1; i < corrected.Length; i++)
            if (corrected[i] == ShortI && corrected[i - 1] != ' ')
                (corrected[i - 1], corrected[i]) = (corrected[i], corrected[i - 1]);
        return corrected.ToString();
    }

    /// <summary>Returns the glyphs of a combination. The font contains each kind of glyph in the order of the
    /// letters.</summary>
    static string GlyphsOf(string cluster) =>
        cluster switch
        {
            [.. var letters, ShortI] => ShortIGlyph + GlyphsOf(letters),
            ['र', Virama, var below] => $"{below}{RephaGlyph}",
            ['क', Virama, 'ष'] => "\uf480",
            ['ज', Virama, 'ञ'] => "\uf481",
            [var letter, Virama, 'र'] => Glyph(0xf3d1, letter - 'क'),
            ['द', Virama, var below] => Glyph(0xf45a, below - 'द'),
            [>= 'ट' and <= 'ढ' and var upper, Virama, var lower] when lower is >= 'ट' and <= 'ढ' => Glyph(
                0xf5a2,
                upper - 'ट'
            ) + Glyph(0xf61f, lower - 'ट'),
            [var half, Virama, var letter] => Glyph(0xf33a, half - 'क') + letter,
            [var letter, Nukta] => Glyph(0xf400, letter - 'क'),
            [.., var vowel] => Glyph(0xf470, vowel - 'ु'),
            _ => cluster,
        };

    static string Glyph(int first, int index) => ((char)(first + index)).ToString();
}
