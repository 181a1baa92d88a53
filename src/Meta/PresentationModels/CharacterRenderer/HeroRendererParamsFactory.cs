/*
 * Builds the renderer's description of a hero from the forms in which a style is held. The
 * overloads reduce their source to a grade, two colours and a shader, and end in the one that
 * takes plain numbers. Only the overload with just an id asks the mediator for the hero's
 * settings.
 */
using Pexa.Common.Player;
using Pexa.Meta.Models.Hero;

namespace Pexa.Meta.PresentationModels;

/// <summary>Describes a hero's appearance for the renderer of the menus.</summary>
public interface IHeroRendererParamsFactory
{
    /// <summary>The hero as the player has styled them. A hero who isn't owned has the default style.</summary>
    CharacterParams Create(int heroId);
    CharacterParams Create(Skin skin);
    CharacterParams Create(int heroId, int grade, int skinColor, int hairColor, int shader);
    CharacterParams Create(int heroId, HeroCustomizationSettings settings);
    CharacterParams Create(int heroId, pexaDTO.HeroCustomization customization);
}

public sealed class HeroRendererParamsFactory(IMediator mediator) : IHeroRendererParamsFactory
{
    public CharacterParams Create(int heroId) =>
        Create(heroId, mediator.Dispatch(new HeroQuery.GetHeroCustomizationSettings(heroId)));

    /// <summary>
    /// Only these five values of the given skin reach the result.
    /// </summary>
    public CharacterParams Create(Skin skin) =>
        Create(skin.Id, skin.Grade, skin.SkinColor, skin.HairColor, skin.MetaShader);

    public CharacterParams Create(int heroId, HeroCustomizationSettings settings) =>
        Create(heroId, settings.SkinGradeId, settings.SkinColor, settings.HairColor, settings.ShaderId);

    public CharacterParams Create(int heroId, pexaDTO.HeroCustomization customization) =>
        Create(heroId, customization.SkinId, customization.SkinColor, customization.HairColor, customization.ShaderId);

    /// <summary>
    /// Skin has narrower fields: the id and colours must fit 0 to 65535, the grade and shader 0 to
    /// 255. In an unchecked context a grade of 256 would become 0.
    /// </summary>
    public CharacterParams Create(int heroId, int grade, int skinColor, int hairColor, int shader) =>
        new(
            new Skin
            {
                Id = (ushort)heroId,
                Grade = (byte)grade,
                SkinColor = (ushort)skinColor,
                HairColor = (ushort)hairColor,
                MetaShader = (byte)shader,
            }
        );
}
