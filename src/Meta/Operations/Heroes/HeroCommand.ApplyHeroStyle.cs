/*
 * Changes the skin grade, colours and shader of a hero the player owns. The constructor settles
 * all four values when the command is created, filling gaps from the hero's current style. The
 * handler then writes the complete style to the player state and sends the same one to the server.
 */
using Pexa.Meta.Models.Hero;

namespace Pexa.Meta.Operations;

public static partial class HeroCommand
{
    public sealed record ApplyHeroStyle : ICommand
    {
        /// <summary>Changes the style of an owned hero. Values that are null stay as they are.</summary>
        public ApplyHeroStyle(
            IReadOnlyHeroUnitModel hero,
            int? skinGradeId = null,
            int? skinColorId = null,
            int? hairColorId = null,
            int? shaderId = null
        )
        {
            // DynamicHeroModel is a delegate that gives the current data of the hero. Without it
            // there is nothing to fill the gaps from, so the command can't be created, even if all
            // four values are passed.
            var record =
                hero.DynamicHeroModel
                ?? throw new NullReferenceException($"DynamicHeroModel is null. Hero id: {hero.HeroId}");
            // The current style is read once, at creation and not at handling. With a current
            // style of grade 2, skin colour 5, hair colour 1 and shader 0, passing only
            // skinGradeId 3 gives 3, 5, 1 and 0.
            var current = record().Customization;
            Hero = hero;
            SkinGradeId = skinGradeId ?? current.SkinId;
            SkinColorId = skinColorId ?? current.SkinColor;
            HairColorId = hairColorId ?? current.HairColor;
            ShaderId = shaderId ?? current.ShaderId;
        }

        /// <summary>
        /// Goes through the constructor above, so the hero needs its DynamicHeroModel here as well.
        /// </summary>
        public ApplyHeroStyle(IReadOnlyHeroUnitModel hero, HeroCustomizationSettings style)
            : this(hero, style.SkinGradeId, style.SkinColor, style.HairColor, style.ShaderId) { }

        public IReadOnlyHeroUnitModel Hero { get; }
        public int SkinGradeId { get; }
        public int SkinColorId { get; }
        public int HairColorId { get; }
        public int ShaderId { get; }

        public sealed class Handler(IOfflineModificationCommitter committer, PlayerState playerState)
            : OfflineCommandHandler<ApplyHeroStyle>(committer, playerState)
        {
            protected override bool Validate(ApplyHeroStyle request, Player state) =>
                Require.OrLog(request.Hero.IsUnlocked.Value, $"Hero {request.Hero.HeroId} is locked");

            /// <summary>
            /// The hero must exist in newState, as a missing one would throw here. Validate refuses
            /// locked heroes by the model in the command.
            /// </summary>
            protected override void Handle(ApplyHeroStyle request, Player newState) =>
                PlayerConverter.FillHeroCustomization(
                    newState.GetHeroById(request.Hero.HeroId)!.Value.Customization,
                    StyleOf(request)
                );

            protected override MSP.Request GetOfflineRequest(ApplyHeroStyle request, Player state, out IMessage message)
            {
                message = new pexaDTO.ApplyHeroStyleRequest
                {
                    HeroId = request.Hero.HeroId,
                    Customization = StyleOf(request),
                };
                return MSP.Request.APPLY_HERO_STYLE;
            }

            /// <summary>
            /// Used for both the state and the request, so the two can't differ.
            /// </summary>
            static pexaDTO.HeroCustomization StyleOf(ApplyHeroStyle request) =>
                new()
                {
                    SkinId = request.SkinGradeId,
                    HairColor = request.HairColorId,
                    SkinColor = request.SkinColorId,
                    ShaderId = request.ShaderId,
                };
        }
    }
}
