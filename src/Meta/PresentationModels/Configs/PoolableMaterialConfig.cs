using Engine.Rendering;
using Pexa.Meta.Infrastructure;

namespace Pexa.Meta.PresentationModels;

public enum PoolableAssetType
{
    HerdCardBackgroundCommon,
    HerdCardBackgroundPrestige,
}

/// <param name="TextureName">Name of the material's texture property that is shifted.</param>
public sealed record TextureRandomSettings(string TextureName, Vector2 MinOffset, Vector2 MaxOffset);

/// <summary>Materials for the backgrounds of hero cards.</summary>
public sealed class PoolableMaterialConfig
{
    public Dictionary<PoolableAssetType, MaterialData> Materials = [];
    public List<TextureRandomSettings> Settings = [];

    /// <param name="Textures">Paths of sprites, by property.</param>
    public sealed record MaterialData(
        string Shader,
        Dictionary<string, string>? Textures = null,
        Dictionary<string, float>? Floats = null,
        Dictionary<string, Vector4>? Vectors = null
    );
}

/// <summary>Creates the pooled materials of card backgrounds. Their pattern is shifted at random for each
/// use, so that no two cards look alike.</summary>
public sealed class PoolableMaterialLoader(PoolableMaterialConfig config, Platform.Assets.ISpriteRepository sprites)
{
    public Material Load(PoolableAssetType type)
    {
        var data = config.Materials[type];
        var material = new Material(type.ToString(), data.Shader);
        foreach (var (property, path) in data.Textures ?? [])
            material.SetTexture(property, sprites.Get(path).Texture);
        foreach (var (property, value) in data.Floats ?? [])
            material.SetFloat(property, value);
        foreach (var (property, value) in data.Vectors ?? [])
            material.SetVector(property, value);
        return material;
    }

    public PoolableAsset Copy(Material material) => new(material.Copy());

    public void SpawnBackgroundMaterial(Material material)
    {
        foreach (var setting in config.Settings)
        {
            if (!material.Has(setting.TextureName))
                continue;
            var share = new Vector2(Random.Shared.NextSingle(), Random.Shared.NextSingle());
            material.SetTextureOffset(setting.TextureName, Vector2.Lerp(setting.MinOffset, setting.MaxOffset, share));
        }
    }
}
