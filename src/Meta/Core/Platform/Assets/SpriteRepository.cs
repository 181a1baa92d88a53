using Engine.Rendering;
using Engine.UI;

namespace Pexa.Meta.Platform.Assets;

/// <summary>Loads sprites by their path without extension, such as "icons/coin". A missing sprite is reported once and
/// replaced by a "no image" sprite.</summary>
public interface ISpriteRepository
{
    Sprite Get(string path);
    IObservable<Sprite> GetAsync(string path);
    void Preload(string path);
}

public interface ISpriteUnloader
{
    void Unload(Sprite? sprite);
}

public sealed class SpriteRepository(IAssetsProvider assetsProvider, SpriteAtlasInfoController atlasInfo)
    : ISpriteRepository,
        ISpriteUnloader
{
    const string KeyRoot = "Assets/Pexa/MetaContent/";

    /// <summary>Sprites that were loaded already. List cells request their sprites each time they are bound, so this
    /// must be fast.</summary>
    readonly Dictionary<string, Sprite> _loaded = [];

    public Sprite Get(string path) => _loaded.TryGetValue(path, out var sprite) ? sprite : Load(path);

    public IObservable<Sprite> GetAsync(string path) =>
        IsInAtlas(path, out var location)
            ? GetAsync(location.AtlasPath, location.SpriteName)
            : Observable
                .Defer(() => assetsProvider.LoadAssetAsync<Sprite>(FileOf(path)))
                .Select(sprite => sprite ?? Missing(path));

    public Sprite Get(string atlasPath, string spriteName) => assetsProvider.LoadSpriteFromAtlas(atlasPath, spriteName);

    public IObservable<Sprite> GetAsync(string atlasPath, string spriteName) =>
        assetsProvider.LoadSpriteFromAtlasAsync(atlasPath, spriteName);

    public void Preload(string path) => Get(path);

    /// <summary>Unloads a sprite. A sprite that belongs to an atlas stays loaded as long as the atlas.</summary>
    public void Unload(Sprite? sprite)
    {
        if (sprite == null)
            return;
        foreach (var (path, known) in _loaded)
            if (known == sprite)
                _loaded.Remove(path);
        assetsProvider.UnloadAsset(sprite);
    }

    Sprite Load(string path)
    {
        var sprite = IsInAtlas(path, out var location)
            ? Get(location.AtlasPath, location.SpriteName)
            : assetsProvider.LoadAsset<Sprite>(FileOf(path));
        return sprite == null ? Missing(path) : _loaded[path] = sprite;
    }

    static string FileOf(string path) => Path.HasExtension(path) ? path : path + ".png";

    bool IsInAtlas(string path, out SpriteLoadData data) =>
        atlasInfo.GetSpriteLoadData(KeyRoot + FileOf(path).Replace('\\', '/'), out data);

    Sprite Missing(string path)
    {
        Log.Once(LogLevel.Warning, $"[SpriteRepository] Cant load sprite by path {FileOf(path)}.");
        return assetsProvider.LoadNoImage();
    }
}
