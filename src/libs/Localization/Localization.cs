using System.Globalization;
using Engine.Hosting;
using Google.Protobuf.Collections;
using Kestro.Utils;

namespace Kestro.Localization;

/// <summary>Remembers the player's choice.</summary>
public interface ICurrentLanguageHolder
{
    ExtSystemLanguage GetCurrentLanguage(ExtSystemLanguage defaultLanguage);
    void SetCurrentLanguage(ExtSystemLanguage language);
}

/// <summary>A provider for tables too large to hold: it keeps those of the current language in cache files, which last
/// until the configuration's version changes.</summary>
public sealed class Localization(
    ICurrentLanguageHolder currentLanguageHolder,
    string cacheFolder,
    Func<string> getActualConfigVersion
) : ILocalizationProvider
{
    public const string CACHE_FILE_NAME = "localizationCache";
    const string BaseDirectory = ".";

    readonly HashSet<string> _directories = new(StringComparer.OrdinalIgnoreCase);
    readonly List<LocalizationCache> _cacheFiles = [];
    readonly Dictionary<string, LocaleString> _extraLocaleData = [];
    readonly Dictionary<string, LocaleString> _runtimeCache = [];
    LocalizationGetter? _localizationGetter;
    ExtSystemLanguage _language = ExtSystemLanguage.Unknown;

    public event Action? LanguageSwitched;

    /// <summary>Is asked in place of the tables.</summary>
    public Func<string, bool, LocaleString?>? OverridenGetLocaleFunc { get; private set; }

    /// <summary>Otherwise an unknown key gives the empty text.</summary>
    public bool ReturnErrorString { get; set; } = true;
    public IReadOnlyDictionary<ExtSystemLanguage, LocalizationSettings>? CurrentLocalizationSettings
    {
        get;
        private set;
    }
    public ExtSystemLanguage currentSystemLangauge => LangWrapper.systemLanguage;

    public ExtSystemLanguage Language
    {
        get
        {
            if (_language == ExtSystemLanguage.Unknown)
                SetCurrentLanguage(ChosenLanguage);
            return _language;
        }
    }

    ExtSystemLanguage ChosenLanguage => currentLanguageHolder.GetCurrentLanguage(currentSystemLangauge);

    public void Init(
        ExtSystemLanguage language,
        IReadOnlyDictionary<ExtSystemLanguage, LocalizationSettings> settings,
        LocalizationGetter getter,
        Func<string, bool, LocaleString?>? overridenGetLocale = null
    )
    {
        Reset();
        OverridenGetLocaleFunc = overridenGetLocale;
        _localizationGetter = getter;
        CurrentLocalizationSettings = settings;
        Directory.CreateDirectory(cacheFolder);
        SetCurrentLanguage(language == ExtSystemLanguage.Unknown ? ChosenLanguage : language);
    }

    /// <summary>The cache files stay.</summary>
    public void Reset()
    {
        ForgetTables();
        _language = ExtSystemLanguage.Unknown;
        OverridenGetLocaleFunc = null;
        _localizationGetter = null;
    }

    public void SetCurrentLanguage(ExtSystemLanguage language)
    {
        if (language == _language || _localizationGetter == null)
            return;
        _language = language;
        LoadBaseTable();
        currentLanguageHolder.SetCurrentLanguage(language);
        LanguageSwitched.InvokeSafe();
    }

    /// <summary>Appended tables are lost.</summary>
    public void ReloadCurrentLanguage()
    {
        if (_localizationGetter == null)
            return;
        LoadBaseTable();
        LanguageSwitched.InvokeSafe();
    }

    /// <summary>Adds the current language's table that lies in a directory; "." holds the base table.</summary>
    public void RequireLocalization(string? directory)
    {
        if (string.IsNullOrEmpty(directory))
        {
            Log.Error($"Directory path cannot be {(directory == null ? "null" : "empty")}");
            return;
        }
        if (directory[0] is '/' or '\\')
        {
            Log.Error($"Directory path cannot start with \"{directory[0]}\"");
            return;
        }
        directory = directory.Replace('\\', '/').TrimEnd('/');
        if (_directories.Contains(directory))
            return;
        var isBase = directory == BaseDirectory;
        var name = isBase ? CACHE_FILE_NAME : $"{CACHE_FILE_NAME}_{directory.Replace('/', '_')}";
        var cache = new LocalizationCache(cacheFolder, name, GetCacheVersion);
        cache.Initialize(() => Import(isBase ? "" : directory + "/"));
        _directories.Add(directory);
        _cacheFiles.Add(cache);
    }

    /// <summary>Adds texts of the current language. Keys that are known already keep theirs.</summary>
    public void AppendLocalization(ArraySegment<byte> table)
    {
        if (table.Count == 0)
        {
            Log.Error("Localization is null!");
            return;
        }
        MapField<string, LocaleString> texts = new LocaleImport(Language, table);
        foreach (var (key, text) in texts)
            _extraLocaleData.TryAdd(key, text);
    }

    /// <summary>A key that begins with "|" is its own text.</summary>
    public LocaleString Get(string alias, bool useRuntimeCache = true)
    {
        if (alias.StartsWith('|'))
            return new LocaleString(alias[1..]);
        var lookUp = OverridenGetLocaleFunc ?? GetLocale;
        return lookUp(alias, useRuntimeCache) ?? new LocaleString(ReturnErrorString ? $"err_{alias}" : "");
    }

    public IEnumerable<string> Get(IEnumerable<string> aliases)
    {
        foreach (var alias in aliases)
        {
            var text = Get(alias).Value;
            if (string.IsNullOrWhiteSpace(text))
                Log.Error($"Alias not found : {alias}");
            else
                yield return text;
        }
    }

    public LocaleString Get(string key, int symbolsInLine, string[] replacements) =>
        Get(key).SplitByRows(symbolsInLine, replacements);

    public string Format(string key, params object[] replacements) =>
        string.Format(CultureInfo.InvariantCulture, Get(key).Value, replacements);

    /// <summary>From the tables alone; null for an unknown key.</summary>
    public LocaleString? GetLocale(string? key, bool useRuntimeCache)
    {
        if (string.IsNullOrEmpty(key))
            return null;
        if (useRuntimeCache && _runtimeCache.TryGetValue(key, out var known))
            return known;
        var text = FromCacheFiles(key) ?? _extraLocaleData.GetValueOrDefault(key);
        if (useRuntimeCache && text != null)
            _runtimeCache[key] = text;
        return text;
    }

    public bool HasKey(string key) => GetLocale(key, useRuntimeCache: false) != null;

    public bool Contains(string alias) => HasKey(alias);

    /// <summary>A start in another language must not find the files of the last one.</summary>
    string GetCacheVersion() => $"{getActualConfigVersion()} {_language}";

    LocaleString? FromCacheFiles(string key)
    {
        foreach (var cache in _cacheFiles)
            if (cache.TryGet(key, out var item))
                return item!.Value;
        return null;
    }

    (IEnumerable<LocalizationItem> Items, int Count) Import(string folder)
    {
        MapField<string, LocaleString> texts = new LocaleImport(
            _language,
            CurrentLocalizationSettings,
            (language, file) => _localizationGetter!(language, folder + file.Replace('\\', '/'))
        );
        return (texts.Select(pair => new LocalizationItem(pair.Key, pair.Value)), texts.Count);
    }

    void LoadBaseTable()
    {
        _directories.Clear();
        foreach (var cache in _cacheFiles)
            cache.DeleteCache();
        ForgetTables();
        RequireLocalization(BaseDirectory);
    }

    void ForgetTables()
    {
        foreach (var cache in _cacheFiles)
            cache.Dispose();
        _cacheFiles.Clear();
        _extraLocaleData.Clear();
        _runtimeCache.Clear();
    }
}
