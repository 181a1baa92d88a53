using Engine.Content;

namespace Pexa.Meta.Platform.Assets;

/// <summary>Loads from the content folder and remembers nothing: the caller unloads each thing that he loads. What is not there
/// comes as null or empty, without a word in the log.</summary>
public sealed class ResourcesAssetProvider(AssetCatalog catalog, ContentFolder content) : IAssetsProvider
{
    public T? LoadAsset<T>(string path)
        where T : class => catalog.Load<T>(path);

    public T? LoadAssetSafe<T>(string path)
        where T : class => LoadAsset<T>(path);

    /// <summary>All of this kind in a folder and below it.</summary>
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

    /// <summary>The caller never sees the asset, so it is unloaded for him.</summary>
    TextAsset? Read(string path)
    {
        var file = LoadAsset<TextAsset>(path);
        if (file != null)
            UnloadAsset(file);
        return file;
    }
}
