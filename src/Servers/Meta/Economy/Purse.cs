using pexaDTO;

namespace Pexa.Servers;

/// <summary>What players have, and what things cost them.</summary>
static class Purse
{
    public static void Add(Player player, IEnumerable<Currency> amounts)
    {
        foreach (var amount in amounts)
        {
            var balance = player.Currencies.FindOrAdd(
                own => own.Type == amount.Type,
                () => new Currency { Type = amount.Type }
            );
            balance.Amount = checked(balance.Amount + amount.Amount);
        }

        // As in the client, a currency that is used up is missing.
        player.Currencies.RemoveAll(balance => balance.Amount <= 0);
    }

    /// <summary>Takes the price of the rules, provided that it is the one that the client has shown.</summary>
    public static void Pay(Player player, Price price, IEnumerable<Currency> shown)
    {
        MetaError.Unless(
            price.Parts.SequenceEqual(shown.OrderBy(part => part.Type)),
            RequestErrorCode.InvalidPriceRequested
        );
        var isEnough = price.All(part =>
            part.Value <= (player.Currencies.FirstOrDefault(own => own.Type == part.Key)?.Amount ?? 0)
        );
        MetaError.Unless(isEnough, quibDTO.RequestErrorCode.NotEnoughCurrency);
        Add(player, price.Select(part => new Currency { Type = part.Key, Amount = -part.Value }));
    }
}
