/*
 * Keeps values in two layers: _storage holds each value as a JSON text and is what the file
 * contains, while _values holds the objects already added or read. The file is read at the first
 * access, at Initialize or at Load; after that, Add and Remove change both layers in memory, and
 * Save writes the texts. For example, Add("volume", 5) keeps the text "5" and the number 5, and
 * Save writes {"volume":"5"}. Subclasses can replace how the file is read and written.
 */
using Engine.Input;
using Kestro.Libs.IO;
using Newtonsoft.Json;

namespace Pexa.Meta.Platform.Common;

/// <summary>Stores small values by key in a file. Changes are lost unless <see cref="Save"/> is called.</summary>
public interface IKeyValueStorage : IInitializable
{
    void Add<T>(string key, T value);
    T? Get<T>(string key);
    bool TryGetValue<T>(string key, out T? value);
    void Load();
    void Save();

    /// <summary>Removes all values and deletes the file.</summary>
    void Clear();
}

/// <param name="path">Path within the game's data folder.</param>
public class KeyValueStorage(string path) : IKeyValueStorage
{
    static readonly JsonSerializerSettings Plain = new()
    {
        StringEscapeHandling = StringEscapeHandling.EscapeNonAscii,
        DateParseHandling = DateParseHandling.None,
    };

    readonly Dictionary<string, object?> _values = [];
    /// <summary>
    /// Null means not read yet, which makes Storage read the file.
    /// </summary>
    Dictionary<string, string>? _storage;

    public string StoragePath => PexaPathsUtil.GameDataCombine(path);
    public IEnumerable<string> Keys => Storage.Keys;

    /// <summary>The values as JSON texts, by key.</summary>
    protected Dictionary<string, string> Storage => _storage ??= Read();

    public virtual void Initialize() => _storage ??= Read();

    public virtual void Load() => _storage = Read();

    public virtual void Add<T>(string key, T value)
    {
        // The text is made now, so later changes to the object aren't saved unless it is added
        // again.
        Storage[key] = JsonConvert.SerializeObject(value);
        _values[key] = value;
    }

    public virtual T? Get<T>(string key) => TryGetValue<T>(key, out var value) ? value : default;

    public virtual bool TryGetValue<T>(string key, out T? value)
    {
        // The text is parsed at the first request and the object is kept, so later requests for
        // the key need a type to which that object can be cast.
        if (!_values.ContainsKey(key) && Storage.TryGetValue(key, out var json))
            _values[key] = JsonConvert.DeserializeObject<T>(json, Plain);
        var isKnown = _values.TryGetValue(key, out var known);
        value = isKnown ? (T?)known : default;
        return isKnown;
    }

    public bool Remove(string key)
    {
        _values.Remove(key);
        return Storage.Remove(key);
    }

    public virtual void Save()
    {
        // A file that couldn't be read looks empty too, and may be readable next time.
        if (_storage is not { Count: > 0 })
            return;
        try
        {
            WriteFile(JsonConvert.SerializeObject(_storage, Plain));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Couldn't save file at path '{StoragePath}'. Reason: '{error.Message}'");
        }
    }

    public virtual void Clear()
    {
        _values.Clear();
        // Empty rather than null, so that the next access doesn't read the file again.
        _storage = [];
        FilesUtil.DeleteFile(StoragePath);
    }

    protected virtual void WriteFile(string json) => SafeFile.Write(StoragePath, json, throughCaches: false);

    /// <summary>Returns null if there is no file.</summary>
    protected virtual string? ReadFile() => FilesUtil.ReadFileText(StoragePath);

    protected static Dictionary<string, string>? Parse(string json) =>
        JsonConvert.DeserializeObject<Dictionary<string, string>>(json, Plain);

    Dictionary<string, string> Read()
    {
        try
        {
            // A missing file and the JSON text null both give an empty storage.
            return ReadFile() is { } json ? Parse(json) ?? [] : [];
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or JsonException)
        {
            Log.Error($"Couldn't load file at path '{StoragePath}'. Reason: '{error.Message}'e");
            return [];
        }
    }
}
