/*
 * Finds how a hero looks. Rule scripts give the skin for a level and the colors of a hero, while
 * the full style is put together in C#. For an owned hero the style comes from the player's state,
 * and for any other hero it is built from the skin at the start level.
 */
using Pexa.Meta.Models.Hero;

namespace Pexa.Meta.Operations;

public static partial class HeroQuery
{
    public sealed record GetHeroSkin(int HeroId, int HeroLevel) : IQuery<HeroSkinModel>
    {
        public sealed class Handler : JsQueryHandler<GetHeroSkin, HeroSkinModel>
        {
            protected override string GetJsFuncName => "getHeroSkinVariant";

            protected override IJsConverter<HeroSkinModel> GetConverter(JsConverters converters) =>
                converters.SkinConverter;

            /// <summary>
            /// The level counts here too, so the same hero can get another skin at another level.
            /// </summary>
            protected override object GetJsArgs(GetHeroSkin request) =>
                new LevelUpArgs(request.HeroId, request.HeroLevel);
        }
    }

    public sealed record GetHeroCustomizationColors(int HeroId) : IQuery<HeroColorsModel>
    {
        public sealed class Handler : JsQueryHandler<GetHeroCustomizationColors, HeroColorsModel>
        {
            protected override string GetJsFuncName => "getHeroColors";

            protected override IJsConverter<HeroColorsModel> GetConverter(JsConverters converters) =>
                converters.HeroColorsConverter;

            protected override object GetJsArgs(GetHeroCustomizationColors request) => request.HeroId;
        }
    }

    /// <summary>Returns the hero's current style, or the style that the hero will have when unlocked.</summary>
    public sealed record GetHeroCustomizationSettings(int HeroId) : IQuery<HeroCustomizationSettings>
    {
        public sealed class Handler(IMediator mediator, IReadOnlyStateContainer<Player> state)
            : QueryHandler<GetHeroCustomizationSettings, HeroCustomizationSettings>
        {
            public override HeroCustomizationSettings Handle(GetHeroCustomizationSettings request)
            {
                // An owned hero carries their own style, so no rule is asked.
                if (state.State.TryGetHeroById(request.HeroId, out var hero))
                    return HeroCustomizationSettings.GetHeroSettings(hero);
                // A hero who isn't owned has no level in the state, so the static start level
                // chooses the skin. GiveLoot asks for the style before it adds a new hero, so it
                // takes this path and stores the result in that hero.
                var level = mediator.Dispatch(new GetHeroUnitById(request.HeroId)).StaticHeroModel.StartLevel;
                var skin = mediator.Dispatch(new GetHeroSkin(request.HeroId, level));
                return HeroCustomizationSettings.GetLockedHeroSettings(skin.SkinGradeId);
            }
        }
    }
}
