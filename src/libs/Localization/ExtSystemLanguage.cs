/*
 * Maps the system's language and locale to a numbered language, and that language to the code that
 * services use. LangWrapper tests for Hindi first and otherwise passes the locale to LanguageOf,
 * which handles regional and differing codes by pattern and finds the rest through ToISO2. The
 * enum and the Codes array are tied by position, so they must be changed together.
 */
using Engine.Hosting;

namespace Kestro.Localization;

/// <summary>Languages. Their numbers are stored in players' settings, so never change them.</summary>
public enum ExtSystemLanguage
{
    Afrikaans,
    Arabic,
    Basque,
    Belarusian,
    Bulgarian,
    Catalan,
    Chinese,
    Czech,
    Danish,
    Dutch,
    English,
    Estonian,
    Faroese,
    Finnish,
    French,
    German,
    Greek,
    Hebrew,
    Hungarian,
    /// <summary>
    /// Shares number 18 with Hungarian, so Icelandic is still 19 and Codes has no extra entry.
    /// </summary>
    Hugarian = Hungarian,
    Icelandic,
    Indonesian,
    Italian,
    Japanese,
    Korean,
    Latvian,
    Lithuanian,
    Norwegian,
    Polish,
    Portuguese,
    Romanian,
    Russian,
    SerboCroatian,
    Slovak,
    Slovenian,
    Spanish,
    Swedish,
    Thai,
    Turkish,
    Ukrainian,
    Vietnamese,
    ChineseSimplified,
    ChineseTraditional,

    /// <summary>Unknown language, or no language chosen yet.</summary>
    Unknown,
    /// <summary>
    /// Number 43, after Unknown, so the numbers before it stay the same. A new language belongs
    /// after it, with its code at the end of Codes.
    /// </summary>
    Hindi,
}

public static class ExtSystemLanguageExtensions
{
    /// <summary>
    /// Indexed by the enum's number: English is 10 and gives "em". The empty entry at 42 belongs to
    /// Unknown and keeps "hi" at 43.
    /// </summary>
    static readonly string[] Codes = (
        "af,ar,eu,be,bg,ca,zh,cs,da,nl,em,et,fo,fi,fr,de,el,he,hu,is,id,it,"
        + "ja,kr,lv,lt,no,pl,pt,ro,ru,sr,sk,sl,es,sv,th,tr,ua,vi,zh,zh,,hi"
    ).Split(',');

    /// <summary>Returns the language code that services use. Three codes differ from the standard: "em", "kr" and
    /// "ua".</summary>
    public static string ToISO2(this ExtSystemLanguage language) =>
        (uint)language < Codes.Length
            ? Codes[(int)language]
            : throw new ArgumentOutOfRangeException(nameof(language), language, null);
}

/// <summary>Language settings of the player's system.</summary>
public static class LangWrapper
{
    public static bool isHindi => GetLanguage().StartsWith("hi", StringComparison.OrdinalIgnoreCase);
    /// <summary>
    /// The language outranks the locale: "hi" with the locale "en-IN" gives Hindi, not English.
    /// </summary>
    public static ExtSystemLanguage systemLanguage => isHindi ? ExtSystemLanguage.Hindi : LanguageOf(Device.Locale);

    public static string GetLanguage() => Device.Language;

    /// <param name="locale">Locale such as "pt-BR".</param>
    public static ExtSystemLanguage LanguageOf(string locale) =>
        locale.ToLowerInvariant().Split('-') switch
        {
            ["en", ..] => ExtSystemLanguage.English,
            ["ko", ..] => ExtSystemLanguage.Korean,
            ["uk", ..] => ExtSystemLanguage.Ukrainian,
            ["nb" or "nn", ..] => ExtSystemLanguage.Norwegian,
            ["hr" or "bs", ..] => ExtSystemLanguage.SerboCroatian,
            ["zh", "tw" or "hk" or "mo" or "hant", ..] => ExtSystemLanguage.ChineseTraditional,
            ["zh", ..] => ExtSystemLanguage.ChineseSimplified,
            var parts => Enum.GetValues<ExtSystemLanguage>()
                .FirstOrDefault(language => language.ToISO2() == parts[0], ExtSystemLanguage.Unknown),
        };
}
