using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

/// <summary>Resets the promos, or adds one. A reset forgets which promos were bought and added. Id 0 adds nothing, and
/// a promo with lifetime 0 never ends.</summary>
sealed class CheatPromo : CheatHandler<CheatPromoOffersRequest>
{
    protected override IMessage Handle(MetaCall call, CheatPromoOffersRequest request)
    {
        var notes = call.Notes;
        if (request.Reset)
        {
            notes.BoughtPromos.Clear();
            notes.ExtraPromos.Clear();
        }
        if (request.AddPromo is { Id: not 0 } promo)
        {
            MetaError.Unless(
                call.Rules.Find<ShopShelves.Offer>("getPromoOfferById", promo.Id) != null,
                RequestErrorCode.InvalidPromoOffer
            );
            notes.ExtraPromos[promo.Id] =
                promo.LifetimeSeconds > 0 ? call.Now + promo.LifetimeSeconds * TimeSpan.MillisecondsPerSecond : null;
        }
        Promos.Refresh(call);
        return call.Player.Shop.Promos;
    }
}
