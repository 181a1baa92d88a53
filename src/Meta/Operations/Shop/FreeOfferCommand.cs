/*
 * Claims a free offer offline. Validate stops a repeated claim, Handle records the claim and
 * queues the loot in the same new state, and GetOfflineRequest sends the server just the offer's
 * type.
 */
using Google.Protobuf.WellKnownTypes;
using Pexa.Meta.Models;

namespace Pexa.Meta.Operations;

public static class FreeOfferCommand
{
    /// <summary>Gives the reward of a free offer. If it was claimed before, nothing happens.</summary>
    public sealed record GiveFreeReward(int Type) : ICommand
    {
        public sealed class Handler(
            IOfflineModificationCommitter committer,
            PlayerState playerState,
            IMediator mediator
        ) : OfflineCommandHandler<GiveFreeReward>(committer, playerState)
        {
            protected override bool Validate(GiveFreeReward request, Player state) =>
                !state.IsFreeOfferClaimed(request.Type);

            protected override void Handle(GiveFreeReward request, Player newState)
            {
                // Sets the mark that Validate checks, so a second command for the same type is
                // refused.
                newState.ClaimFreeOffer(request.Type);
                // The reward is looked up in the rules by type, so callers can't choose what is
                // given.
                var reward = mediator.Dispatch(new FreeOfferQuery.GetFreeOffer(request.Type)).Reward;
                mediator.Dispatch(
                    new AccountCommand.GiveLoot(newState, reward, LootStorageType.Queue, AssetsChangeReason.FreeOffer)
                );
            }

            protected override MSP.Request GetOfflineRequest(GiveFreeReward request, Player state, out IMessage message)
            {
                message = new Int32Value { Value = request.Type };
                return MSP.Request.CLAIM_FREE_OFFER;
            }
        }
    }
}
