using pexaDTO;

namespace Pexa.Servers;

/// <summary>The sections of the shop that are filled anew every day.</summary>
static class ShopShelves
{
    public sealed record Offer(int Id, Loot Loot, Price Price, bool HiddenOffer);

    static readonly ShopType[] Sections = [ShopType.DailyShop, ShopType.SkinUpgradesShop];

    /// <summary>Null for the sections whose offers only the rules know.</summary>
    public static RefreshableOffers? Find(Player player, ShopType type) =>
        player.Shop.Offers.FirstOrDefault(section => section.ShopType == (int)type);

    /// <summary>Those whose time has come, or all.</summary>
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
