/*
 * Rolls a gacha banner through one of its buttons, for free or for currencies. The rules compute
 * the prize from the banner, its roll count and the player's seed. The new seed and count are
 * saved for the next roll, and the loot goes into an order.
 */
using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class RollGacha : MetaHandler<RollGachaRequest>
{
    protected override IMessage Handle(MetaCall call, RollGachaRequest request)
    {
        var button =
            Banners.FindButton(call, request.Button) ?? throw new MetaError(RequestErrorCode.InvalidGachaRequest);
        var banner = Banners.Find(call.Player, request.Button)!;
        // Without an expiry time the left side is null and the comparison false, so such a banner
        // doesn't expire.
        if (banner.ExpireTime?.Value + MetaCall.ClockSlack < call.Now)
            throw new MetaError(RequestErrorCode.InvalidGachaRequest);

        // A free roll is used up only if the client sent no price; a client that sends one pays
        // and keeps the free roll.
        var isFree = request.Price.Count == 0 && call.Player.GachaData.FreeToTake.Remove(request.Button);
        if (!isFree)
            Wallet.Pay(
                call.Player,
                button.Price ?? throw new MetaError(RequestErrorCode.InvalidGachaRequest),
                request.Price
            );

        var rolls = new
        {
            bannerId = banner.Id,
            rolled = banner.RollCount,
            count = button.RollQuantity,
            seed = call.Notes.GachaSeed,
        };
        var prize = call.Rules.Call<CombinedReward>("rollGacha", rolls);
        call.Notes.GachaSeed = prize.Seed;
        banner.RollCount += button.RollQuantity;
        call.Count(Counters.Rolls, button.RollQuantity);
        var reason = isFree ? AssetsChangeReason.GachaRollFreeToTake : AssetsChangeReason.GachaRoll;
        return new RollGachaResponse { UpdatedBanner = banner, Order = Orders.Create(call, reason, prize.Loot) };
    }
}
