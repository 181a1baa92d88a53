namespace Pexa.Meta.Presenters.Common;

/// <summary>
/// Background of a card: a plain pattern for the most common rarity, a pooled material for the others.
/// </summary>
public class CardBackgroundControl : BaseControl<ICardBackgroundPresentationModel>
{
    IPoolableAssetFactory _poolableAssetFactory = null!;
    PoolableAsset? _asset;

    public Graphic Graphic { get; set; } = null!;

    /// <summary>Lies over the graphic while that has no material.</summary>
    public ExtendedImage? Pattern { get; set; }
    public TextureRandomSettings[] TextureSettings { get; set; } = [];
    public string BasePatternPath { get; set; } = "patterns/card";

    /// <summary>Type of the pooled material; null for the plain pattern.</summary>
    protected virtual PoolableAssetType? MaterialType =>
        Model.Rarity > 1 ? PoolableAssetType.HerdCardBackgroundCommon : null;

    public void SetDependency(IPoolableAssetFactory factory) => _poolableAssetFactory = factory;

    /// <summary>Moves the textures by a random offset, so that neighbouring cards don't look alike.</summary>
    public void RandomizeTexturesOffset()
    {
        foreach (var texture in TextureSettings)
        {
            if (Graphic.Material?.Has(texture.TextureName) != true)
                continue;
            var x = Motion.RandomBetween(texture.MinOffset.X, texture.MaxOffset.X);
            var y = Motion.RandomBetween(texture.MinOffset.Y, texture.MaxOffset.Y);
            Graphic.Material.SetTextureOffset(texture.TextureName, new Vector2(x, y));
        }
    }

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        OnUnbind();
        _asset = MaterialType is { } type ? _poolableAssetFactory.Create(type) : null;
        Graphic.Material = _asset?.GetAsset<Material>();
        Pattern?.LoadSpriteByPathOrDisable(_asset == null ? BasePatternPath : null);
        RandomizeTexturesOffset();
    }

    protected override void OnUnbind()
    {
        Graphic.Material = null;
        _asset?.Release();
        _asset = null;
    }
}

public sealed class HeroCardBackgroundControl : CardBackgroundControl
{
    protected override PoolableAssetType? MaterialType =>
        Model is IHeroCardBackgroundPresentationModel { Prestige: > 0 }
            ? PoolableAssetType.HerdCardBackgroundPrestige
            : base.MaterialType;
}
