using System.Globalization;
using Engine.Hosting;
using Google.Protobuf.Collections;
using Kestro.Utils;

namespace Kestro.Localization;

/// <summary>Stores the language that the player has chosen.</summary>
public interface ICurrentLanguageHolder
{
    ExtSystemLanguage GetCurrentLanguage(ExtSystemLanguage defaultLanguage);
    void SetCurrentLanguage(ExtSystemLanguage language);
}

/// <summary>Localization provider for tables that are too large to keep in memory. The tables of the current language
/// are stored in cache files, which are valid until the version of the configuration changes.</summary>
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

    /// <summary>Function that replaces the search in the tables, if set.</summary>
    public Func<string, bool, LocaleString?>? OverridenGetLocaleFunc { get; private set; }

    /// <summary>Whether an unknown key returns an error text; otherwise the text is empty.</summary>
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

    /// <summary>Resets the provider. The cache files are kept.</summary>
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

    /// <summary>Loads the current language again. Appended tables are lost.</summary>
    public void ReloadCurrentLanguage()
    {
        if (_localizationGetter == null)
            return;
        LoadBaseTable();
        LanguageSwitched.InvokeSafe();
    }

    /// <summary>Adds the table of the current language from a directory; "." is the base table.</summary>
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

    /// <summary>Adds texts of the current language. Existing keys keep their text.</summary>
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

    /// <summary>Returns a text. A key that begins with "|" is itself the text.</summary>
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

    /// <summary>Searches only the tables; returns null for an unknown key.</summary>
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

    /// <summary>Version of the cache files. It includes the language, so that the files of another language aren't
    /// used.</summary>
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
