using Engine.Input;
using Kestro.Libs.IO;
using Newtonsoft.Json;

namespace Pexa.Meta.Platform.Common;

/// <summary>Small values by key, in a file of their own. Changes last once they are saved.</summary>
public interface IKeyValueStorage : IInitializable
{
    void Add<T>(string key, T value);
    T? Get<T>(string key);
    bool TryGetValue<T>(string key, out T? value);
    void Load();
    void Save();

    /// <summary>The file goes too.</summary>
    void Clear();
}

/// <param name="path">Within the game's data folder.</param>
public class KeyValueStorage(string path) : IKeyValueStorage
{
    static readonly JsonSerializerSettings Plain = new()
    {
        StringEscapeHandling = StringEscapeHandling.EscapeNonAscii,
        DateParseHandling = DateParseHandling.None,
    };

    readonly Dictionary<string, object?> _temp = [];
    Dictionary<string, string>? _storage;

    public string StoragePath => PexaPathsUtil.GameDataCombine(path);
    public IEnumerable<string> Keys => Storage.Keys;

    /// <summary>Each value as its JSON text.</summary>
    protected Dictionary<string, string> Storage => _storage ??= Read();

    public virtual void Initialize() => _storage ??= Read();

    public virtual void Load() => _storage = Read();

    public virtual void Add<T>(string key, T value)
    {
        Storage[key] = JsonConvert.SerializeObject(value);
        _temp[key] = value;
    }

    public virtual T? Get<T>(string key) => TryGetValue<T>(key, out var value) ? value : default;

    public virtual bool TryGetValue<T>(string key, out T? value)
    {
        if (!_temp.ContainsKey(key) && Storage.TryGetValue(key, out var json))
            _temp[key] = JsonConvert.DeserializeObject<T>(json, Plain);
        var isKnown = _temp.TryGetValue(key, out var known);
        value = isKnown ? (T?)known : default;
        return isKnown;
    }

    public bool Remove(string key)
    {
        _temp.Remove(key);
        return Storage.Remove(key);
    }

    public virtual void Save()
    {
        var hasNothingToSay = _storage == null || (_storage.Count == 0 && !File.Exists(StoragePath));
        if (hasNothingToSay)
            return;
        try
        {
            SafeFile.Write(StoragePath, JsonConvert.SerializeObject(_storage, Plain), throughCaches: false);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Couldn't save file at path '{StoragePath}'. Reason: '{error.Message}'");
        }
    }

    public virtual void Clear()
    {
        _temp.Clear();
        _storage = [];
        FilesUtil.DeleteFile(StoragePath);
    }

    Dictionary<string, string> Read()
    {
        if (!File.Exists(StoragePath))
            return [];
        try
        {
            return JsonConvert.DeserializeObject<Dictionary<string, string>>(File.ReadAllText(StoragePath), Plain)
                ?? [];
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or JsonException)
        {
            Log.Error($"Couldn't load file at path '{StoragePath}'. Reason: '{error.Message}'e");
            return [];
        }
    }
}
