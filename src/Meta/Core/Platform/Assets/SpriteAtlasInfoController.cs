using System.Diagnostics.CodeAnalysis;
using Engine.Rendering;
using Engine.UI;

namespace Pexa.Meta.Platform.Assets;

public readonly record struct SpriteLoadData(string AtlasPath, string SpriteName);

/// <param name="Atlases">Paths of atlases by name.</param>
/// <param name="SpriteLoadData">Where each sprite is, by the sprite's full path.</param>
public sealed record SpriteAtlasInfo(
    Dictionary<string, string>? Atlases,
    Dictionary<string, SpriteLoadData>? SpriteLoadData
);

/// <summary>Knows which sprites are part of an atlas, and the paths of the atlases.</summary>
public sealed class SpriteAtlasInfoController(IAssetsProvider assetsProvider) : IInitializable
{
    public const string LOCAL_INFO_PATH = "Configs/LocalAtlasInfo.bytes";

    readonly Dictionary<string, string> _atlasInfo = [];
    readonly Dictionary<string, SpriteLoadData> _spriteLoadData = [];

    public void Initialize() => LoadAtlasInfo(assetsProvider.LoadJson<SpriteAtlasInfo>(LOCAL_INFO_PATH));

    /// <summary>Adds atlases and sprites. They replace existing entries of the same name.</summary>
    public void LoadAtlasInfo(SpriteAtlasInfo? info)
    {
        if (info == null)
        {
            Log.Error("Couldn't load atlas info");
            return;
        }
        foreach (var (name, path) in info.Atlases ?? [])
            _atlasInfo[name] = path;
        if (info.SpriteLoadData == null)
            Log.Error("SpriteLoadData is null");
        foreach (var (key, data) in info.SpriteLoadData ?? [])
            _spriteLoadData[key] = data;
    }

    public bool GetAtlasPath(string atlasName, [NotNullWhen(true)] out string? path) =>
        _atlasInfo.TryGetValue(atlasName, out path);

    public bool GetSpriteLoadData(string key, out SpriteLoadData data) => _spriteLoadData.TryGetValue(key, out data);
}

/// <summary>Loads an atlas when a view uses a sprite that has no file of its own.</summary>
public sealed class AtlasLoader(UserInterface ui, IAssetsProvider assetsProvider, SpriteAtlasInfoController atlasInfo)
    : IInitializable,
        IDisposable
{
    public void Initialize() => ui.Sprites.AtlasRequested += LoadAtlas;

    public void Dispose() => ui.Sprites.AtlasRequested -= LoadAtlas;

    void LoadAtlas(string atlasName, Action<SpriteAtlas> callback)
    {
        if (atlasInfo.GetAtlasPath(atlasName, out var path) && assetsProvider.LoadAsset<SpriteAtlas>(path) is { } atlas)
            callback(atlas);
        else
            Log.Once(LogLevel.Error, $"[SpriteAtlas] Couldn't load atlas {atlasName} after request");
    }
}
