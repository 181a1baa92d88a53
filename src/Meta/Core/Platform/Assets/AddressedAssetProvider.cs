using Engine.Content;

namespace Pexa.Meta.Platform.Assets;

/// <summary>Authored things by their paths. What is not there is reported once and comes as null or empty.</summary>
public interface IAssetsProvider
{
    T? LoadAsset<T>(string path)
        where T : class;
    string LoadText(string path);
    ArraySegment<byte> LoadBytes(string path);

    /// <summary>One value, at once when the thing is loaded already.</summary>
    IObservable<T?> LoadAssetAsync<T>(string path)
        where T : class;

    /// <summary>The same for what must be there: throws when it is not.</summary>
    IObservable<T?> LoadAssetAsyncSafe<T>(string path)
        where T : class;
    bool AssetExists(string path);
    void UnloadAsset(object asset);
}

/// <summary>Holds each thing that it loads from the catalogue once, until it is unloaded or the container ends.</summary>
public sealed class AddressedAssetProvider(AssetCatalog catalog) : IAssetsProvider, IDisposable
{
    const string BasePath = "MetaContent/";

    readonly Dictionary<(Type Type, string Path), object> _cache = new(256);

    public T? LoadAsset<T>(string path)
        where T : class
    {
        if (_cache.TryGetValue(KeyOf<T>(path), out var held))
            return (T)held;
        return IsThere<T>(path) ? Keep(path, catalog.Load<T>(path)) : null;
    }

    public IObservable<T?> LoadAssetAsync<T>(string path)
        where T : class
    {
        if (_cache.TryGetValue(KeyOf<T>(path), out var held))
            return Observable.Return((T)held);
        return IsThere<T>(path)
            ? catalog.LoadAsync<T>(path).Select(asset => Keep(path, asset))
            : Observable.Return<T?>(null);
    }

    public IObservable<T?> LoadAssetAsyncSafe<T>(string path)
        where T : class =>
        catalog.Exists<T>(path) ? LoadAssetAsync<T>(path) : throw new ContentException(NotFound(path));

    public string LoadText(string path) => LoadAsset<TextAsset>(path)?.Text ?? "";

    public ArraySegment<byte> LoadBytes(string path) => LoadAsset<TextAsset>(path)?.Bytes ?? [];

    public bool AssetExists(string path) => Reported(catalog.Exists(path), path);

    public void UnloadAsset(object asset)
    {
        foreach (var (key, _) in _cache.Where(entry => entry.Value == asset).ToArray())
        {
            _cache.Remove(key);
            catalog.Release(asset);
        }
    }

    public void Dispose()
    {
        foreach (var asset in _cache.Values)
            catalog.Release(asset);
        _cache.Clear();
    }

    static (Type, string) KeyOf<T>(string path) =>
        (typeof(T), path.StartsWith(BasePath, StringComparison.Ordinal) ? path[BasePath.Length..] : path);

    bool IsThere<T>(string path)
        where T : class => Reported(catalog.Exists<T>(path), path);

    bool Reported(bool exists, string path)
    {
        if (!exists)
            Log.Once(LogLevel.Error, NotFound(path));
        return exists;
    }

    string NotFound(string path) => $"Asset {path} not found.{catalog.Hint(path)}";

    /// <summary>Of two loads that ran side by side, one is given back.</summary>
    T? Keep<T>(string path, T? asset)
        where T : class
    {
        if (asset != null && !_cache.TryAdd(KeyOf<T>(path), asset))
            catalog.Release(asset);
        return asset;
    }
}
