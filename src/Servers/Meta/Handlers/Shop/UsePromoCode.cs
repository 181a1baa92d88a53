/*
 * Redeems a promo code once per player and returns its loot as an order. Unknown, expired and used
 * codes each have their own error.
 */
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class UsePromoCode : MetaHandler<StringValue>
{
    sealed record Code(Loot Loot, bool Expired);

    protected override IMessage Handle(MetaCall call, StringValue request)
    {
        var code =
            call.Rules.Find<Code>("promoCode", request.Value) ?? throw new MetaError(RequestErrorCode.PromoCodeInvalid);
        MetaError.Unless(!code.Expired, RequestErrorCode.PromoCodeExpired);
        // Add returns false for a code already in the set, so this both checks and marks it. It
        // comes last so that an expired code isn't marked.
        MetaError.Unless(call.Notes.UsedCodes.Add(request.Value), RequestErrorCode.PromoCodeUsedAlready);
        return new UsePromoCodeResponse { Order = Orders.Create(call, AssetsChangeReason.PromoCode, code.Loot) };
    }
}
