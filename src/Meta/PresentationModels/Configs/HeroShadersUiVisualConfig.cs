namespace Pexa.Meta.PresentationModels;

public enum CustomizationElementShaderState
{
    Color,
    Texture,
    Gradient,
}

/// <summary>The swatch of a prestige look.</summary>
public sealed record CustomizationElementShaderSettings(
    CustomizationElementShaderState State,
    Color Color,
    Engine.UI.Gradient? Gradient,
    string? Image
);

/// <param name="Heroes">By hero, the looks from prestige level 1 up.</param>
/// <param name="Default">For the heroes that are not listed.</param>
public sealed record HeroShadersUiVisualConfig(
    Dictionary<int, CustomizationElementShaderSettings[]> Heroes,
    CustomizationElementShaderSettings[]? Default
)
{
    public CustomizationElementShaderSettings GetShaderSettings(int heroId, int prestigeLevel)
    {
        var looks =
            Heroes.GetValueOrDefault(heroId)
            ?? Default
            ?? throw new KeyNotFoundException($"Cant get hero {heroId} shader settings");
        return looks[prestigeLevel - 1];
    }
}
