namespace Kestro.Localization;

/// <summary>Provides texts in the current language by their keys, which are called aliases.</summary>
public interface ILocalizationProvider
{
    /// <summary>Raised after the language has changed. Texts that were read before must be read again.</summary>
    event Action? LanguageSwitched;

    ExtSystemLanguage Language { get; }

    /// <summary>Returns a text, never null. For an unknown key, the text says so.</summary>
    LocaleString Get(string alias, bool useRuntimeCache = true);

    /// <summary>Returns several texts. Empty ones are logged and skipped.</summary>
    IEnumerable<string> Get(IEnumerable<string> aliases);

    /// <summary>Settings of all available languages.</summary>
    IReadOnlyDictionary<ExtSystemLanguage, LocalizationSettings>? CurrentLocalizationSettings { get; }

    bool Contains(string alias);
}
