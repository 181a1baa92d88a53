using Kestro.QuibGF.State.Container;

namespace Pexa.Meta.State;

/// <summary>Reads and changes the player's currencies. A currency that is used up has no slot.</summary>
public static class PlayerCurrencyHelper
{
    public static long GetCurrencyAmountByType(this Player state, int type) => state.GetCurrency(type)?.Amount ?? 0;

    public static Currency? GetCurrency(this Player player, int type) =>
        player.CurrenciesList.Find(slot => slot.Type == type);

    public static bool IsEnoughCurrency(this Player player, pexaDTO.Currency price) =>
        price.Amount == 0 || player.GetCurrency(price.Type)?.Amount >= price.Amount;

    /// <summary>Whether the player can pay each entry of the price. Entries of the same currency are not added
    /// up.</summary>
    public static bool IsEnoughCurrency(this Player player, IEnumerable<pexaDTO.Currency> price) =>
        price.All(entry => entry.Amount <= 0 || player.IsEnoughCurrency(entry));

    public static bool IsEnoughCurrency(this IReadOnlyStateContainer<Player> player, pexaDTO.Currency price) =>
        player.State.IsEnoughCurrency(price);

    public static bool IsEnoughCurrency(
        this IReadOnlyStateContainer<Player> player,
        IEnumerable<pexaDTO.Currency> price
    ) => player.State.IsEnoughCurrency(price);

    public static bool IsEnoughCurrency(this IReadOnlyStateContainer<Player> player, Currency price) =>
        player.State.IsEnoughCurrency(price.ToDto());

    public static bool IsEnoughCurrency(this IReadOnlyStateContainer<Player> player, IEnumerable<Currency> price) =>
        price.All(entry => player.IsEnoughCurrency(entry));

    /// <summary>Takes the price from the player without checking that they have enough.</summary>
    public static void SpendCurrency(this Player player, pexaDTO.Currency price)
    {
        foreach (var slot in player.CurrenciesList.Where(slot => slot.Type == price.Type))
        {
            slot.Amount -= price.Amount;
            if (slot.Amount <= 0)
                PlayerConverter.FillEmptyCurrency(slot);
        }
    }

    public static void SpendCurrency(this Player player, IEnumerable<pexaDTO.Currency> price)
    {
        foreach (var entry in price)
            player.SpendCurrency(entry);
    }

    public static void AddCurrency(this Player player, pexaDTO.Currency currency)
    {
        if (currency.Amount == 0)
            return;
        if (player.GetCurrency(currency.Type) is { } slot)
            slot.Amount += currency.Amount;
        else
            player.InsertCurrency(currency);
    }

    public static void AddCurrency(this Player player, IEnumerable<pexaDTO.Currency> currency)
    {
        foreach (var entry in currency)
            player.AddCurrency(entry);
    }

    public static void InsertCurrency(this Player player, pexaDTO.Currency currency)
    {
        if (player.CurrenciesList.Find(EmptyHelper.IsEmpty) is { } free)
            PlayerConverter.FillCurrency(free, currency);
    }
}
