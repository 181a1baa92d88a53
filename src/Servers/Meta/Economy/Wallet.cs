using pexaDTO;

namespace Pexa.Servers;

/// <summary>Adds currencies to players, and charges them prices.</summary>
static class Wallet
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

        // A currency without a balance is removed, as in the client.
        player.Currencies.RemoveAll(balance => balance.Amount <= 0);
    }

    /// <summary>Charges the price that the rules give, provided that the client has shown the same price to the
    /// player.</summary>
    /// <param name="shown">The price that the client has shown; null if no client has asked for the purchase.</param>
    public static void Pay(Player player, Price price, IEnumerable<Currency>? shown)
    {
        MetaError.Unless(
            shown == null || price.Parts.SequenceEqual(shown.OrderBy(part => part.Type)),
            RequestErrorCode.InvalidPriceRequested
        );
        var isEnough = price.All(part =>
            part.Value <= (player.Currencies.FirstOrDefault(own => own.Type == part.Key)?.Amount ?? 0)
        );
        MetaError.Unless(isEnough, quibDTO.RequestErrorCode.NotEnoughCurrency);
        Add(player, price.Select(part => new Currency { Type = part.Key, Amount = -part.Value }));
    }
}
