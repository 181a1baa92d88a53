/*
 * Gives the player content: unlocks, orders, promo offers, a refreshed shop and loot. Each command
 * copies its fields into one CheatCommand, dispatches it through the mediator and subscribes to
 * the result. The values are passed on as entered, without a range check here. Only
 * CheatLootWithAds builds a data object first.
 */
namespace Pexa.Meta.Cheats;

[ExecutableCommand("User/UnlockAllContent")]
public sealed class UnlockAllContentCheat(IMediator mediator) : ConsoleCommand
{
    [Variable("HeroesLevel")]
    public int HeroesLevel = 6;

    [Variable("PrestigeLevel")]
    public int PrestigeLevel = 6;

    /// <summary>
    /// Both arguments are integers, so the compiler would not notice a swap: the heroes' level goes
    /// first, the prestige level second.
    /// </summary>
    public override void Execute() =>
        mediator.Dispatch(new CheatCommand.CheatUnlockAllContent(HeroesLevel, PrestigeLevel)).Subscribe();
}

[ExecutableCommand("User/UnlockCustomizationCheat")]
public sealed class UnlockCustomizationCheat(IMediator mediator) : ConsoleCommand
{
    [Variable("Customization Type")]
    public pexaDTO.CustomizationType CustomizationType;

    [Variable("Id")]
    public int Id;

    public override void Execute() =>
        mediator.Dispatch(new CheatCommand.UnlockCustomizationCheatCommand(CustomizationType, Id)).Subscribe();
}

[ExecutableCommand("User/AddPendingOrder")]
public sealed class AddPendingOrder(IMediator mediator) : ConsoleCommand
{
    [Variable("Count")]
    public int Count = 1;

    [Variable("Update state")]
    public bool UpdateState = true;

    public override void Execute() =>
        mediator.Dispatch(new CheatCommand.AddPendingOrderCheat(Count, UpdateState)).Subscribe();
}

[ExecutableCommand("User/AddPromoOffer")]
public sealed class AddPromoOfferCheat(IMediator mediator) : ConsoleCommand
{
    [Variable("ID")]
    public int ID;

    [Variable("Lifetime in seconds")]
    public int Lifetime;

    [Variable("Versus")]
    public bool Versus;

    [Variable("Reset")]
    public bool Reset;

    /// <summary>
    /// The two integers and the two booleans could each be swapped without a compiler error, so
    /// keep the order of ID, Lifetime, Versus, Reset.
    /// </summary>
    public override void Execute() =>
        mediator.Dispatch(new CheatCommand.CheatPromoOffer(ID, Lifetime, Versus, Reset)).Subscribe();
}

[ExecutableCommand("User/Refresh shop")]
public sealed class RefreshShopCheat(IMediator mediator) : ConsoleCommand
{
    public override void Execute() => mediator.Dispatch(new CheatCommand.CheatRefreshShop()).Subscribe();
}

/// <summary>Gives a coin as an order, together with the offer to watch an ad for more.</summary>
[ExecutableCommand("User/LootWithAds")]
public sealed class CheatLootWithAds(IMediator mediator) : ConsoleCommand
{
    [Variable("AssetsChangeReason")]
    public pexaDTO.AssetsChangeReason AssetsChangeReason;

    [Variable("AdPlace")]
    public pexaDTO.AdPlace AdPlace;

    [Variable("TokenPoints")]
    public int TokenPoints;

    public override void Execute()
    {
        var loot = new pexaDTO.Loot { PrestigeTokenPoints = TokenPoints, AdObject = AdPlace };
        // The currency is fixed at one unit of type 1. With TokenPoints at 50, the loot holds that
        // one unit and 50 prestige token points.
        loot.Currencies.Add(new pexaDTO.Currency { Type = 1, Amount = 1 });
        // Pending is true here, while AddFandraPassProgressCheat sends the same command with
        // false. The reason is chosen by the user instead of being fixed to Cheat.
        mediator.Dispatch(new CheatCommand.CheatLootCommand(loot, Pending: true, AssetsChangeReason)).Subscribe();
    }
}
