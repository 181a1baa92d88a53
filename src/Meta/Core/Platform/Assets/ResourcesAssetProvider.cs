using Engine.Content;

namespace Pexa.Meta.Platform.Assets;

/// <summary>Loads assets from the content folder without caching them, so the caller has to unload each asset. If an
/// asset is missing, the result is null or empty, and nothing is logged.</summary>
public sealed class ResourcesAssetProvider(AssetCatalog catalog, ContentFolder content) : IAssetsProvider
{
    public T? LoadAsset<T>(string path)
        where T : class => catalog.Load<T>(path);

    public T? LoadAssetSafe<T>(string path)
        where T : class => LoadAsset<T>(path);

    /// <summary>Loads all assets of this type from a folder and its subfolders.</summary>
    public T[] LoadAssets<T>(string folder)
        where T : class
    {
        var start = folder.TrimEnd('/') + "/";
        var files = content.AllNames.Where(file => file.StartsWith(start, StringComparison.OrdinalIgnoreCase));
        return [.. files.Select(LoadAsset<T>).OfType<T>()];
    }

    public IObservable<T?> LoadAssetAsync<T>(string path)
        where T : class => catalog.LoadAsync<T>(path);

    public IObservable<T?> LoadAssetAsyncSafe<T>(string path)
        where T : class =>
        throw new NotSupportedException($"Use an {nameof(AddressedAssetProvider)} for what must be there.");

    public string LoadText(string path) => Read(path)?.Text ?? "";

    public ArraySegment<byte> LoadBytes(string path) => Read(path)?.Bytes ?? [];

    public bool AssetExists(string path) => catalog.Exists(path);

    public void UnloadAsset(object asset) => catalog.Release(asset);

    /// <summary>Reads a text file and unloads it, since the caller only gets its content.</summary>
    TextAsset? Read(string path)
    {
        var file = LoadAsset<TextAsset>(path);
        if (file != null)
            UnloadAsset(file);
        return file;
    }
}
