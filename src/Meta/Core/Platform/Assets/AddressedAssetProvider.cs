using Engine.Content;

namespace Pexa.Meta.Platform.Assets;

/// <summary>Loads assets by their paths. A missing asset is reported once, and the result is null or empty.</summary>
public interface IAssetsProvider
{
    T? LoadAsset<T>(string path)
        where T : class;
    string LoadText(string path);
    ArraySegment<byte> LoadBytes(string path);

    /// <summary>Gives the asset once. If it is loaded already, it is given at once.</summary>
    IObservable<T?> LoadAssetAsync<T>(string path)
        where T : class;

    /// <summary>Loads an asset that must exist. If it doesn't, an exception is thrown.</summary>
    IObservable<T?> LoadAssetAsyncSafe<T>(string path)
        where T : class;
    bool AssetExists(string path);
    void UnloadAsset(object asset);
}

/// <summary>Loads assets from the catalogue and caches them until they are unloaded or the provider is
/// disposed.</summary>
public sealed class AddressedAssetProvider(AssetCatalog catalog) : IAssetsProvider, IDisposable
{
    const string BasePath = "MetaContent/";

    readonly Dictionary<(Type Type, string Path), object> _cache = new(256);

    public T? LoadAsset<T>(string path)
        where T : class
    {
        if (_cache.TryGetValue(KeyOf<T>(path), out var cached))
            return (T)cached;
        return ExistsOrError<T>(path) ? AddToCache(path, catalog.Load<T>(path)) : null;
    }

    public IObservable<T?> LoadAssetAsync<T>(string path)
        where T : class
    {
        if (_cache.TryGetValue(KeyOf<T>(path), out var cached))
            return Observable.Return((T)cached);
        return ExistsOrError<T>(path)
            ? catalog.LoadAsync<T>(path).Select(asset => AddToCache(path, asset))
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

    bool ExistsOrError<T>(string path)
        where T : class => Reported(catalog.Exists<T>(path), path);

    bool Reported(bool exists, string path)
    {
        if (!exists)
            Log.Once(LogLevel.Error, NotFound(path));
        return exists;
    }

    string NotFound(string path) => $"Asset {path} not found.{catalog.Hint(path)}";

    /// <summary>Adds an asset to the cache. If the same asset was loaded twice at the same time, one of the two is
    /// released.</summary>
    T? AddToCache<T>(string path, T? asset)
        where T : class
    {
        if (asset != null && !_cache.TryAdd(KeyOf<T>(path), asset))
            catalog.Release(asset);
        return asset;
    }
}
