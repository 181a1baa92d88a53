/*
 * Makes an unlocked hero the active one. The handler checks the unlock through the mediator,
 * stores the id in the player's formations and builds the request that tells the server of the
 * same choice.
 */
namespace Pexa.Meta.Operations;

public static partial class HeroCommand
{
    public sealed record ChooseHeroCommand(int HeroId) : ICommand
    {
        public sealed class Handler(
            IOfflineModificationCommitter committer,
            PlayerState playerState,
            IMediator mediator
        ) : OfflineCommandHandler<ChooseHeroCommand>(committer, playerState)
        {
            /// <summary>
            /// The answer comes from the IsHeroUnlocked query and not from the state passed in. A
            /// refusal is logged with the hero id.
            /// </summary>
            protected override bool Validate(ChooseHeroCommand request, Player state) =>
                Require.OrLog(
                    mediator.Dispatch(new HeroQuery.IsHeroUnlocked(request.HeroId)),
                    $"Hero {request.HeroId} is not unlocked"
                );

            /// <summary>
            /// Only the active id changes; the hero's own data stays untouched.
            /// </summary>
            protected override void Handle(ChooseHeroCommand request, Player newState) =>
                newState.Formations.ActiveHeroId = request.HeroId;

            protected override MSP.Request GetOfflineRequest(
                ChooseHeroCommand request,
                Player state,
                out IMessage message
            )
            {
                message = new pexaDTO.ChooseHeroRequest { HeroId = request.HeroId };
                return MSP.Request.CHOOSE_HERO;
            }
        }
    }
}
