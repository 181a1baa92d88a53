using pexaDTO;

namespace Pexa.Servers;

/// <summary>The sections of the shop that are filled anew from time to time. What lies in them the client's rules draw from the seed.</summary>
static class ShopShelves
{
    const long Day = 24 * 60 * 60 * 1000;

    /// <summary>Those whose time has come, or all.</summary>
    public static Shop Refresh(Player player, bool all)
    {
        var shop = player.Shop ??= new Shop();
        var now = ServerClock.Now.Value;
        foreach (var section in shop.Offers)
        {
            if (!all && section.NextRefreshTime?.Value > now)
                continue;
            section.Seed = Random.Shared.Next();
            section.NextRefreshTime = new() { Value = now + Day };
            foreach (var offer in section.Offers)
                offer.Bought = false;
        }
        return shop;
    }
}
