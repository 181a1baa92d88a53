/*
 * Checks paying and counting currency: a price button that either clicks or offers to buy what is
 * missing, and a wallet counter that animates from the amount last seen. Buttons come from the
 * PriceButton helper and share the session's player state, so a top-up made in a dialog counts for
 * them at once. The dialogs are read from the front of the session's queue.
 */
using Engine.Injection;
using Pexa.Meta.Platform.MetaInputService;
using Pexa.Meta.PresentationModels;
using Pexa.Meta.State;
using static Pexa.Meta.PresentationModels.CurrencyConstants;

namespace Pexa.Meta.Tests;

public sealed class WalletTests
{
    [Fact]
    public void A_price_button_clicks_for_who_can_pay_and_after_the_rest_was_bought()
    {
        using var session = new Session();
        var menus = session.OpenMenus();
        var gold = session.Player.GetCurrencyAmountByType(GOLD);
        // Costs all the gold there is and none of the event currency: an exact amount is enough,
        // and a price of zero holds nothing up.
        var exact = PriceButton(menus, new() { Type = GOLD, Amount = gold }, new() { Type = EVENT1, Amount = 0 });
        var tooMuch = PriceButton(menus, new pexaDTO.Currency { Type = GOLD, Amount = gold + 20 });
        var paid = exact.OnClick.Recorded();
        var paidLater = tooMuch.OnClick.Recorded();

        exact.Click();
        tooMuch.Click();
        Assert.Single(paid);
        Assert.Empty(paidLater);
        var offer = Assert.IsType<AdditionalCurrencyDialogData>(session.Get<IDialogDataQueue>().CurrentItem.Value);
        Assert.Equal([GOLD, RUBY], offer.CurrencyToShow);
        // The button only reports a click and spends nothing. The gold is still whole after the
        // first click, so the second price lacks just 20.
        Assert.Equal(20, offer.Missing.Amount);

        offer.Buy();
        // Buying the rest sends the held-back click through, without a second press.
        Assert.Single(paidLater);
        // The server holds the full price, as the top-up was added and nothing has been deducted.
        Assert.Equal(gold + 20, session.ServerPlayer.Currencies.Single(currency => currency.Type == GOLD).Amount);
    }

    [Fact]
    public void Who_lacks_the_rubies_for_the_rest_too_finds_no_dialog_over_the_shop()
    {
        using var session = new Session();
        var menus = session.OpenMenus();
        var dialogs = session.Get<IDialogDataQueue>();
        var price = PriceButton(menus, new pexaDTO.Currency { Type = GOLD, Amount = 1_000_000 });
        // Puts another dialog in the queue first; it has to go as well when the player cannot
        // afford the rest.
        dialogs.Enqueue(new RefreshConfirmDialogData(price, 1_000_000, "shop"));

        price.Click();
        Assert.IsType<AdditionalCurrencyDialogData>(dialogs.CurrentItem.Value).ButtonWithPriceModel.Click();

        Assert.Null(dialogs.CurrentItem.Value);
    }

    [Fact]
    public void A_counter_counts_up_from_what_the_player_saw_last_also_in_a_later_wallet()
    {
        using var session = new Session();
        var wallets = session.Services.Make<CoreCurrencyCollectionModel>();
        var gold = session.Player.GetCurrencyAmountByType(GOLD);
        // Marks the present amount as seen, which is where the next animation starts.
        wallets.GetModels([GOLD]).Single().AnimationComplete();

        session
            .Get<PlayerState>()
            .Change(player => player.AddCurrency(new pexaDTO.Currency { Type = GOLD, Amount = 250 }));

        // GetModels is called again, yet the count starts from the old amount: what was seen
        // outlives the single panel model.
        Assert.Equal([(gold, gold + 250)], wallets.GetModels([GOLD]).Single().PlayAnimation.Recorded());
        Assert.Null(wallets.GetCurrencyPanelModel([]));
    }

    /// <summary>
    /// Takes one or more currencies as a combined price; no key is bound to the button.
    /// </summary>
    static ButtonWithPriceModel PriceButton(Container menus, params pexaDTO.Currency[] price) =>
        new(
            price,
            UiKeyCommand.Empty,
            menus.Get<Kestro.Mediator.IMediator>(),
            menus.Get<PlayerState>(),
            menus.Get<IMetaNavigator>()
        );
}
