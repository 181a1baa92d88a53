namespace Pexa.Meta.PresentationModels;

public enum CustomizationElementShaderState
{
    Color,
    Texture,
    Gradient,
}

/// <summary>How the swatch of a hero's prestige shader is drawn.</summary>
public sealed record CustomizationElementShaderSettings(
    CustomizationElementShaderState State,
    Color Color,
    Engine.UI.Gradient? Gradient,
    string? Image
);

/// <param name="Heroes">The swatches of each hero, by hero id. The first is for prestige level 1.</param>
/// <param name="Default">The swatches of the heroes that aren't listed.</param>
public sealed record HeroShadersUiVisualConfig(
    Dictionary<int, CustomizationElementShaderSettings[]> Heroes,
    CustomizationElementShaderSettings[]? Default
)
{
    public CustomizationElementShaderSettings GetShaderSettings(int heroId, int prestigeLevel)
    {
        var swatches =
            Heroes.GetValueOrDefault(heroId)
            ?? Default
            ?? throw new KeyNotFoundException($"Cant get hero {heroId} shader settings");
        return swatches[prestigeLevel - 1];
    }
}
