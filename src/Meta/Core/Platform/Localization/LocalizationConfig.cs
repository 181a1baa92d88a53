using Kestro.Localization;

namespace Pexa.Meta.Platform.Localization;

/// <summary>Languages that are replaced by others, if the other language has texts.</summary>
public sealed class Fallback
{
    public Dictionary<ExtSystemLanguage, ExtSystemLanguage> Fallbacks = [];
}

public sealed class LocalizationConfig(
    ExtSystemLanguage language,
    IReadOnlyDictionary<ExtSystemLanguage, LocalizationSettings> settings,
    Fallback fallbacks,
    IReadOnlyDictionary<ExtSystemLanguage, ArraySegment<byte>> localizations
) : IDisposable
{
    /// <summary>The current language. Set it to switch the language; if the new one has no texts, it changes to a
    /// replacement.</summary>
    public ReactiveProperty<ExtSystemLanguage> CurrentLanguage { get; } = new(language);
    public ReactiveProperty<LocalizationSettings?> CurrentSettings { get; } = new();
    public Fallback Fallbacks => fallbacks;
    public IReadOnlyDictionary<ExtSystemLanguage, LocalizationSettings> Settings => settings;

    /// <summary>The tables of texts, for the languages that have one.</summary>
    public IReadOnlyDictionary<ExtSystemLanguage, ArraySegment<byte>> Localizations => localizations;

    /// <summary>Returns the texts of a language; empty if it has no table.</summary>
    public IDictionary<string, LocaleString> TextsOf(ExtSystemLanguage language) =>
        new LocaleImport(language, localizations.GetValueOrDefault(language)).Data.Localizations;

    public void Dispose()
    {
        CurrentLanguage.Dispose();
        CurrentSettings.Dispose();
    }
}

public interface ILocalizationResourcesProvider
{
    Dictionary<ExtSystemLanguage, LocalizationSettings>? GetLocalizationSettings();
    Fallback? GetLocalizationFallback();
    ArraySegment<byte> GetLocalizationBytes(string fileName);
}

public sealed class LocalizationConfigFactory(ILocalizationResourcesProvider resources) : IFactory<LocalizationConfig>
{
    public LocalizationConfig Create()
    {
        var settings = resources.GetLocalizationSettings() ?? [];
        var tables = new Dictionary<ExtSystemLanguage, ArraySegment<byte>>();
        foreach (var (language, entry) in settings)
            if (resources.GetLocalizationBytes(entry.fileName) is { Count: > 0 } table)
                tables[language] = table;
        return new LocalizationConfig(
            LangWrapper.systemLanguage,
            settings,
            resources.GetLocalizationFallback() ?? new(),
            tables
        );
    }
}

public interface ILocalizationConfigProvider
{
    LocalizationConfig Localization { get; }
}

/// <summary>Reads the localization once. If a newer archive is downloaded, it is used from the next session
/// on.</summary>
public sealed class LocalizationConfigProvider(IFactory<LocalizationConfig> factory)
    : ILocalizationConfigProvider,
        IDisposable
{
    LocalizationConfig? _localization;

    public LocalizationConfig Localization => _localization ??= factory.Create();

    public void Dispose() => _localization?.Dispose();
}
