namespace Pexa.Meta.Presenters.Modules.Customization;

/// <summary>Tints lights in the colour of a rarity, given by its id. Each keeps its own strength.</summary>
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
