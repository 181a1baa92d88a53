namespace Pexa.Meta.Presenters.Common;

/// <summary>Shows the name of a rarity on its colour. The model is the rarity's id.</summary>
public sealed class RarityLabelControl : BaseControl<int>
{
    RarityConfig _config = null!;

    public PexaTextWrapper Name { get; set; } = null!;
    public Graphic Graphic { get; set; } = null!;

    public void SetDependency(RarityConfig rarityConfig) => _config = rarityConfig;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        var rarity = _config.GetRaritySettings(Model);
        Name.SetAlias(rarity.NameAlias);
        Graphic.Color = rarity.LightColor;
    }
}
