/*
 * Gives the player a free offer once. The requested number is both the key for the rules and the
 * mark in the claim history.
 */
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class ClaimFreeOffer : MetaHandler<Int32Value>
{
    sealed record FreeOffer(Loot Reward);

    protected override IMessage? Handle(MetaCall call, Int32Value request)
    {
        var offers = call.Player.FreeOffers;
        var offer =
            call.Rules.Find<FreeOffer>("getFreeOfferByType", request.Value)
            ?? throw new MetaError(RequestErrorCode.InvalidFreeOffer);
        // A repeated claim fails with the same error as an unknown offer, so the client can't tell
        // them apart.
        MetaError.Unless(!Claims.Has(offers.Claimed, request.Value), RequestErrorCode.InvalidFreeOffer);
        offers.Claimed = Claims.With(offers.Claimed, request.Value);
        Orders.AddLoot(call, offer.Reward);
        return null;
    }
}
