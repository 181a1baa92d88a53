using Engine.Rendering;
using Engine.UI;

namespace Pexa.Meta.Platform.Assets;

/// <summary>Sprites by their path without ending, such as "icons/coin". A missing one is reported once and looks it.</summary>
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

    /// <summary>Cells ask for their pictures each time they are bound; that must cost no search.</summary>
    readonly Dictionary<string, Sprite> _known = [];

    public Sprite Get(string path) => _known.TryGetValue(path, out var sprite) ? sprite : Load(path);

    public IObservable<Sprite> GetAsync(string path) =>
        IsPacked(path, out var packed)
            ? GetAsync(packed.AtlasPath, packed.SpriteName)
            : Observable
                .Defer(() => assetsProvider.LoadAssetAsync<Sprite>(FileOf(path)))
                .Select(sprite => sprite ?? Missing(path));

    public Sprite Get(string atlasPath, string spriteName) => assetsProvider.LoadSpriteFromAtlas(atlasPath, spriteName);

    public IObservable<Sprite> GetAsync(string atlasPath, string spriteName) =>
        assetsProvider.LoadSpriteFromAtlasAsync(atlasPath, spriteName);

    public void Preload(string path) => Get(path);

    /// <summary>One that came with an atlas goes only with that.</summary>
    public void Unload(Sprite? sprite)
    {
        if (sprite == null)
            return;
        foreach (var (path, known) in _known)
            if (known == sprite)
                _known.Remove(path);
        assetsProvider.UnloadAsset(sprite);
    }

    Sprite Load(string path)
    {
        var sprite = IsPacked(path, out var packed)
            ? Get(packed.AtlasPath, packed.SpriteName)
            : assetsProvider.LoadAsset<Sprite>(FileOf(path));
        return sprite == null ? Missing(path) : _known[path] = sprite;
    }

    static string FileOf(string path) => Path.HasExtension(path) ? path : path + ".png";

    bool IsPacked(string path, out SpriteLoadData data) =>
        atlasInfo.GetSpriteLoadData(KeyRoot + FileOf(path).Replace('\\', '/'), out data);

    Sprite Missing(string path)
    {
        Log.Once(LogLevel.Warning, $"[SpriteRepository] Cant load sprite by path {FileOf(path)}.");
        return assetsProvider.LoadNoImage();
    }
}
