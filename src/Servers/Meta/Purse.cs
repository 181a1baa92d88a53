/*
 * Adds to and subtracts from a player's balances, which are looked up by currency type; a type
 * without an entry counts as zero.
 */
using pexaDTO;

namespace Pexa.Servers;

/// <summary>What players have, and what things cost them.</summary>
static class Purse
{
    public static void Add(Player player, IEnumerable<Currency> amounts)
    {
        foreach (var amount in amounts)
        {
            // A new balance is a clone, so later changes to it don't alter the amount passed in.
            if (Of(player, amount.Type) is { } balance)
                balance.Amount += amount.Amount;
            else
                player.Currencies.Add(amount.Clone());
        }
    }

    /// <summary>All of it or, when something is missing, nothing.</summary>
    public static void Pay(Player player, IReadOnlyCollection<Currency> price)
    {
        // Parts of one type are summed before the check: 60 and 50 against a balance of 100 are
        // refused, though each alone would fit. A negative part would add money.
        if (
            price.Any(part => part.Amount < 0)
            || price
                .GroupBy(part => part.Type)
                .Any(parts => (Of(player, parts.Key)?.Amount ?? 0) < parts.Sum(part => part.Amount))
        )
            throw new MetaError(quibDTO.RequestErrorCode.NotEnoughCurrency);
        foreach (var part in price)
            if (Of(player, part.Type) is { } balance)
                balance.Amount -= part.Amount;
    }

    static Currency? Of(Player player, int type) => player.Currencies.FirstOrDefault(balance => balance.Type == type);
}
