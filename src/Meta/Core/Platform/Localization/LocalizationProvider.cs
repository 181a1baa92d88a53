using Engine.Content;
using Engine.Entities;
using Kestro.Localization;

namespace Pexa.Meta.Platform.Localization;

/// <summary>Returns texts by keys of the type that components contain.</summary>
public interface IPexaLocalizationProvider
{
    LocaleString Get(FixedString128 key);
    bool Contains(FixedString128 key);
}

/// <summary>The game's texts. If a text is missing in the current language, it is shown in English; if it is missing
/// there too, "err_" and its key are shown. Both cases are logged once.</summary>
public sealed class LocalizationProvider(ILocalizationConfigProvider config, IFontsBaker fontsBaker)
    : ILocalizationProvider,
        IPexaLocalizationProvider,
        IInitializable,
        IDisposable
{
    readonly Dictionary<FixedString128, string> _aliasesOfLongKeys = [];
    readonly Dictionary<string, LocaleString> _replacements = [];
    IDictionary<string, LocaleString> _localeData = new Dictionary<string, LocaleString>();
    IDictionary<string, LocaleString> _english = new Dictionary<string, LocaleString>();
    IDisposable? _subscription;
    bool _isSwitching;

    public event Action? LanguageSwitched;

    public ExtSystemLanguage Language => Config.CurrentLanguage.Value;
    public IReadOnlyDictionary<ExtSystemLanguage, LocalizationSettings> CurrentLocalizationSettings => Config.Settings;

    LocalizationConfig Config => config.Localization;

    public void Initialize()
    {
        _english = Config.TextsOf(ExtSystemLanguage.English);
        _subscription = Config.CurrentLanguage.Subscribe(SwitchTo);
    }

    public LocaleString Get(string alias, bool useRuntimeCache = true) =>
        _localeData.TryGetValue(alias, out var text) || _replacements.TryGetValue(alias, out text)
            ? text
            : _replacements[alias] = ReplacementFor(alias);

    public IEnumerable<string> Get(IEnumerable<string> aliases)
    {
        foreach (var alias in aliases)
        {
            if (Get(alias).Value is var text && !string.IsNullOrWhiteSpace(text))
                yield return text;
            else
                Log.Error($"Alias not found in Named Control : {alias}");
        }
    }

    public bool Contains(string alias) => _localeData.ContainsKey(alias) || _english.ContainsKey(alias);

    public LocaleString Get(FixedString128 key) => Get(AliasOf(key));

    public bool Contains(FixedString128 key) => Contains(AliasOf(key));

    public void Dispose()
    {
        LanguageSwitched = null;
        _subscription?.Dispose();
    }

    string AliasOf(FixedString128 key) =>
        Contains(key.Text) ? key.Text : _aliasesOfLongKeys.GetValueOrDefault(key, key.Text);

    LocaleString ReplacementFor(string alias)
    {
        if (_english.TryGetValue(alias, out var english))
        {
            Log.Once(LogLevel.Warning, $"The text '{alias}' is not translated into {Language}.");
            return english;
        }
        Log.Once(LogLevel.Warning, $"There is no text '{alias}' in content/texts.{Nearest.Hint(alias, _english.Keys)}");
        return new LocaleString($"err_{alias}");
    }

    void SwitchTo(ExtSystemLanguage requested)
    {
        if (_isSwitching)
            return;
        var language = Resolve(requested);
        _isSwitching = true;
        Config.CurrentLanguage.Value = language;
        _isSwitching = false;

        Log.Info($"Language {language} was set");
        Config.CurrentSettings.Value = Config.Settings.GetValueOrDefault(language);
        _localeData = language == ExtSystemLanguage.English ? _english : Config.TextsOf(language);
        _replacements.Clear();
        fontsBaker.Bake(config, depth: 1);
        CollectLongKeys();
        LanguageSwitched.InvokeSafe();
    }

    /// <summary>Returns the language whose texts are used. It follows the fallbacks as long as they lead to a language
    /// with texts, but never in a circle.</summary>
    ExtSystemLanguage Resolve(ExtSystemLanguage language)
    {
        var tried = new HashSet<ExtSystemLanguage>();
        while (tried.Add(language))
        {
            if (
                Config.Fallbacks.Fallbacks.TryGetValue(language, out var other)
                && Config.Localizations.ContainsKey(other)
            )
                language = other;
            else if (!Config.Localizations.ContainsKey(language))
                language = ExtSystemLanguage.English;
        }
        return language;
    }

    /// <summary>Collects the aliases that are too long for a key, so that they are found by their truncated form. If
    /// two have the same truncated form, the first is used.</summary>
    void CollectLongKeys()
    {
        _aliasesOfLongKeys.Clear();
        foreach (var alias in _localeData.Keys)
        {
            var key = new FixedString128(alias);
            if (key.Text == alias)
                continue;
            _aliasesOfLongKeys.TryAdd(key, alias);
            Log.Once(LogLevel.Warning, $"The alias '{alias}' is longer than {FixedString128.Capacity} bytes.");
        }
    }
}
