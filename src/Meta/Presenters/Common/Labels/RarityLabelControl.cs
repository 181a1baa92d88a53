namespace Pexa.Meta.Presenters.Common;

/// <summary>Names a rarity, given by its id, on its colour.</summary>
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
