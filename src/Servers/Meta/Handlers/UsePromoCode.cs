/*
 * Refuses every promo code as invalid, without reading the request or changing the player.
 */
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class UsePromoCode : StateHandler<StringValue>
{
    protected override IMessage Handle(MetaCall call, StringValue request) =>
        throw new MetaError(RequestErrorCode.PromoCodeInvalid);
}
