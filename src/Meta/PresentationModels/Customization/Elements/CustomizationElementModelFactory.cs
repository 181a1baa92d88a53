/*
 * Creates the swatches for a hero's style. Hair and skin colours share one path through the
 * palette, a skin grade becomes a number, and a shader also compares the hero's prestige with the
 * level it needs.
 */
namespace Pexa.Meta.PresentationModels;

public interface ICustomizationElementModelFactory
{
    ICustomizationElementPresentationModel CreateHairColor(int id);
    ICustomizationElementPresentationModel CreateSkinColor(int id);
    ICustomizationElementPresentationModel CreateSkinGrade(int grade);

    /// <summary>Creates the element for a shader. It is locked while the hero's prestige is too low.</summary>
    ICustomizationElementPresentationModel CreateShader(int heroId, int shaderId);
}

public sealed class CustomizationElementModelFactory(
    HeroShadersUiVisualConfig shaders,
    IMediator mediator,
    IColorPalette palette
) : ICustomizationElementModelFactory
{
    public ICustomizationElementPresentationModel CreateHairColor(int id) => CreateColor(id);

    public ICustomizationElementPresentationModel CreateSkinColor(int id) => CreateColor(id);

    public ICustomizationElementPresentationModel CreateSkinGrade(int grade) =>
        new TextCustomizationElementPresentationModel(grade);

    /// <summary>
    /// The lock is worked out once, at creation: if level 3 is needed, prestige 2 gives a locked
    /// element and prestige 3 an open one. A later rise in prestige shows only in a newly created
    /// element.
    /// </summary>
    public ICustomizationElementPresentationModel CreateShader(int heroId, int shaderId)
    {
        var prestige = mediator.Dispatch(new HeroQuery.GetHeroUnitById(heroId)).Prestige;
        var needed = mediator.Dispatch(new PrestigeQuery.GetPrestigeShaderIdLevel(shaderId));
        return new ShaderCustomizationElementPresentationModel(
            shaders.GetShaderSettings(heroId, shaderId),
            locked: prestige < needed
        );
    }

    /// <summary>
    /// The id is narrowed to 16 bits, so ids have to lie within 0 to 65535 to reach the palette
    /// unchanged. The palette's own alpha is replaced by 1.
    /// </summary>
    ColorCustomizationElementPresentationModel CreateColor(int id) =>
        new(palette.GetColorById((ushort)id).WithAlpha(1));
}
