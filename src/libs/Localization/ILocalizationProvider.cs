namespace Kestro.Localization;

/// <summary>Texts in the current language, by their keys (aliases).</summary>
public interface ILocalizationProvider
{
    /// <summary>Texts that were read before are stale.</summary>
    event Action? LanguageSwitched;

    ExtSystemLanguage Language { get; }

    /// <summary>Never null: an unknown key gives a text that says so.</summary>
    LocaleString Get(string alias, bool useRuntimeCache = true);

    /// <summary>Blank texts are reported and left out.</summary>
    IEnumerable<string> Get(IEnumerable<string> aliases);

    /// <summary>Of all languages that there are.</summary>
    IReadOnlyDictionary<ExtSystemLanguage, LocalizationSettings>? CurrentLocalizationSettings { get; }

    bool Contains(string alias);
}
