namespace Pexa.Meta.Presenters.Modules.Customization;

/// <summary>
/// Tints lights in the colour of a rarity, but keeps the alpha of each. The model is the rarity's id.
/// </summary>
public sealed class RarityLight : BaseControl<int>
{
    RarityConfig _config = null!;

    public Graphic[] Lights { get; set; } = [];

    public void SetDependency(RarityConfig config) => _config = config;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        var color = _config.GetRaritySettings(Model).MainColor;
        foreach (var light in Lights)
            light.Color = color.WithAlpha(light.Color.A);
    }
}
