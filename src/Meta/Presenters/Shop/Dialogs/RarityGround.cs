namespace Pexa.Meta.Presenters.Shop;

/// <summary>Background in the colour of a rarity. The model is the rarity's id.</summary>
public sealed class RarityGround : BaseControl<int>
{
    RarityConfig _rarities = null!;

    public Box Box { get; set; } = null!;

    public void SetDependency(RarityConfig rarities) => _rarities = rarities;

    protected override void OnModelUpdate(CompositeDisposable modelBindings) =>
        Box.Color = _rarities.GetRaritySettings(Model).MainColor;
}
