using Engine.Hosting;

namespace Kestro.Localization;

/// <summary>The numbers are stored in players' settings.</summary>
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

    /// <summary>Also: not chosen yet.</summary>
    Unknown,
    Hindi,
}

public static class ExtSystemLanguageExtensions
{
    static readonly string[] Codes = (
        "af,ar,eu,be,bg,ca,zh,cs,da,nl,em,et,fo,fi,fr,de,el,he,hu,is,id,it,"
        + "ja,kr,lv,lt,no,pl,pt,ro,ru,sr,sk,sl,es,sv,th,tr,ua,vi,zh,zh,,hi"
    ).Split(',');

    /// <summary>The code that services know the language by. Three are not the standard's: "em", "kr" and
    /// "ua".</summary>
    public static string ToISO2(this ExtSystemLanguage language) =>
        (uint)language < Codes.Length
            ? Codes[(int)language]
            : throw new ArgumentOutOfRangeException(nameof(language), language, null);
}

/// <summary>The language that the machine is set to.</summary>
public static class LangWrapper
{
    public static bool isHindi => GetLanguage().StartsWith("hi", StringComparison.OrdinalIgnoreCase);
    public static ExtSystemLanguage systemLanguage => isHindi ? ExtSystemLanguage.Hindi : LanguageOf(Device.Locale);

    public static string GetLanguage() => Device.Language;

    /// <param name="locale">Such as "pt-BR".</param>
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
