using Engine.Content;
using Engine.Entities;
using Kestro.Localization;

namespace Pexa.Meta.Platform.Localization;

/// <summary>Texts by the keys that travel in components.</summary>
public interface IPexaLocalizationProvider
{
    LocaleString Get(FixedString128 key);
    bool Contains(FixedString128 key);
}

/// <summary>The game's texts. One that the language lacks comes in English; one that English lacks too reads "err_" and its key.
/// Both are reported once.</summary>
public sealed class LocalizationProvider(ILocalizationConfigProvider config, IFontsBaker fontsBaker)
    : ILocalizationProvider,
        IPexaLocalizationProvider,
        IInitializable,
        IDisposable
{
    readonly Dictionary<FixedString128, string> _aliasesOfLongKeys = [];
    readonly Dictionary<string, LocaleString> _standIns = [];
    IDictionary<string, LocaleString> _localeData = new Dictionary<string, LocaleString>();
    IDictionary<string, LocaleString> _english = new Dictionary<string, LocaleString>();
    IDisposable? _subscription;
    bool _isSettling;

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
        _localeData.TryGetValue(alias, out var text) || _standIns.TryGetValue(alias, out text)
            ? text
            : _standIns[alias] = StandInFor(alias);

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

    LocaleString StandInFor(string alias)
    {
        if (_english.TryGetValue(alias, out var english))
        {
            Log.Once(LogLevel.Warning, $"The text '{alias}' is not translated into {Language}.");
            return english;
        }
        Log.Once(LogLevel.Warning, $"There is no text '{alias}' in content/texts.{Nearest.Hint(alias, _english.Keys)}");
        return new LocaleString($"err_{alias}");
    }

    void SwitchTo(ExtSystemLanguage wanted)
    {
        if (_isSettling)
            return;
        var language = Resolve(wanted);
        _isSettling = true;
        Config.CurrentLanguage.Value = language;
        _isSettling = false;

        Log.Info($"Language {language} was set");
        Config.CurrentSettings.Value = Config.Settings.GetValueOrDefault(language);
        _localeData = language == ExtSystemLanguage.English ? _english : Config.TextsOf(language);
        _standIns.Clear();
        fontsBaker.Bake(config, depth: 1);
        NoteLongKeys();
        LanguageSwitched.InvokeSafe();
    }

    /// <summary>Follows the fallbacks as far as they lead to languages with texts, and not round a circle.</summary>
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

    /// <summary>An alias that is too long for a key is found by what is left of it; of two that leave the same, the first.</summary>
    void NoteLongKeys()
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
