using pexaDTO;

namespace Pexa.Servers;

/// <summary>The sections of the shop that get new offers every day.</summary>
static class ShopShelves
{
    public sealed record Offer(int Id, Loot Loot, Price Price, bool HiddenOffer);

    static readonly ShopType[] Sections = [ShopType.DailyShop, ShopType.SkinUpgradesShop];

    /// <summary>Returns the player's offers in a section; null for sections whose offers come from the rules
    /// alone.</summary>
    public static RefreshableOffers? Find(Player player, ShopType type) =>
        player.Shop.Offers.FirstOrDefault(section => section.ShopType == (int)type);

    /// <summary>Fills the sections that are due with new offers, or all sections.</summary>
    public static void Refresh(MetaCall call, bool all)
    {
        foreach (var type in Sections)
        {
            var section = call.Player.Shop.Offers.FindOrAdd(
                section => section.ShopType == (int)type,
                () => new RefreshableOffers { ShopType = (int)type }
            );
            if (!all && !Days.IsDue(call, section.NextRefreshTime))
                continue;
            section.Seed = Random.Shared.Next();
            section.NextRefreshTime = Days.Next(call);
            var offers = call.Rules.Call<Offer[]>(
                "pickOffers",
                new
                {
                    shopType = type,
                    playerProgress = call.Progress,
                    seed = section.Seed,
                }
            );
            section.Offers.ReplaceWith(offers.Select(Shelve));
        }
    }

    static OneTimeOffer Shelve(Offer offer) =>
        new()
        {
            Id = offer.Id,
            Offer = new ShopOffer { Loot = offer.Loot, Price = { offer.Price.Parts } },
        };
}
