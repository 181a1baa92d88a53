using Pexa.Meta.Network;
using pexaDTO;

namespace Pexa.Servers;

static class Promos
{
    public static void Refresh(MetaCall call)
    {
        var notes = call.Notes;
        var request = new
        {
            time = call.DueTime,
            playerProgress = call.Progress,
            bought = notes.BoughtPromos,
            subscriptions = Store.RunningSubscriptions(call),
        };
        var extra = notes
            .ExtraPromos.Select(promo => new Opening(promo.Key, promo.Value))
            .Where(promo => !(promo.EndsAt <= call.Now));
        var offered = extra.Concat(call.Rules.Call<Opening[]>("currentPromos", request)).DistinctBy(promo => promo.Id);
        call.Player.Shop.Promos.Offers.ReplaceWith(
            offered.Select(promo => new PromoOffer { Id = promo.Id, FinishTime = Stamp.At(promo.EndsAt) })
        );
    }

    /// <summary>Refreshes the promos and sends them as an event if they have changed. It is meant for changes whose
    /// answer doesn't contain the promos.</summary>
    public static void RefreshAndTell(MetaCall call)
    {
        var before = call.Player.Shop.Promos.Clone();
        Refresh(call);
        if (!before.Equals(call.Player.Shop.Promos))
            call.Push(MSP.Event.PROMO_OFFERS_UPDATE_EVENT, call.Player.Shop.Promos);
    }

    public static void MarkBought(MetaCall call, int id)
    {
        var promo =
            call.Player.Shop.Promos.Offers.FirstOrDefault(promo => promo.Id == id)
            ?? throw new MetaError(RequestErrorCode.InvalidShopOffer);
        if (promo.FinishTime?.Value + MetaCall.ClockSlack < call.Now)
            throw new MetaError(RequestErrorCode.ExpiredOffer);
        call.Notes.BoughtPromos.Add(id);
        call.Notes.ExtraPromos.Remove(id);
        Refresh(call);
    }
}
