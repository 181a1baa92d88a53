using Engine.Injection;
using Pexa.Meta.Operations;
using Pexa.Meta.PresentationModels;
using Pexa.Meta.Presenters.Common;
using Pexa.Meta.State;
using static Pexa.Meta.Tests.SessionEconomy;
using States = Pexa.Meta.PresentationModels.PromoOfferForPopupPresentationModel.States;

namespace Pexa.Meta.Tests;

/// <summary>What needs a player, and nothing in the game makes yet.</summary>
public sealed class SpareModelTests : IDisposable
{
    readonly Session _session = new();
    readonly Container _menus;

    public SpareModelTests() => _menus = _session.OpenMenus();

    public void Dispose() => _session.Dispose();

    [Fact]
    public void A_promotion_by_itself_tells_how_its_purchase_stands()
    {
        const int hamper = 9003;
        _session.Run(new CheatCommand.CheatPromoOffer(hamper, Lifetime: 0, Versus: false, Reset: false));
        var offer = _session.Ask(new ShopQuery.GeneratePromoOffer(hamper))!.Offer!;
        using var promo = _menus.Make<PromoOfferForPopupPresentationModel>(offer);
        var states = promo.OnChangeState.Recorded();
        var rubies = _session.Balance(Ruby);

        promo.BuyPromoOffer();
        _session.AwaitDialog<PurchaseConfirmComplexOfferPopupData>().PriceButton.Click();
        _session.Settle();
        Assert.Equal(rubies - offer.Price!.Amount, _session.Balance(Ruby));

        promo.BuyPromoOffer();
        Assert.Equal(
            [States.ConfirmPurchase, States.Purchased, States.AfterMoneyBought, States.NotEnoughMoney],
            states
        );
    }

    [Fact]
    public void A_match_without_a_server_gets_the_player_with_his_looks()
    {
        var setup = _menus.Get<PlayerSetupFactory>().GetPlayerSetup();

        Assert.Equal("Tester", setup.PlayerInfo.Name.Text);
        Assert.Equal(_session.Player.Formations.ActiveHeroId, setup.PlayerInfo.Skin.Id);
        Assert.Equal(
            _session.Player.PlayerCustomization.WheelList.Select(slot => slot.Id),
            setup.WheelSlots.Select(slot => slot.Id)
        );
    }

    [Fact]
    public void A_view_of_the_player_is_handed_his_state()
    {
        var view = _session.UI.Stage.Create("Name").Add<NameView>();
        _menus.Inject(view);
        Assert.Equal("Tester", view.PlayerName);
    }

    [Fact]
    public void A_badge_counts_how_far_a_number_has_grown_since_it_was_seen()
    {
        using var badge = new Growth();
        var counts = badge.Count.Recorded();
        badge.Reach(5);
        badge.Consume(5);
        badge.Reach(7);
        badge.Reach(3);
        Assert.Equal([0, 5, 0, 2, 0], counts);
    }

    sealed class Growth() : Notificator(default)
    {
        public void Reach(int value) => UpdateCurrent(value);

        protected override void OnInitialize(System.Reactive.Disposables.CompositeDisposable subscriptions) { }
    }

    sealed class NameView : PlayerStateControl
    {
        public string PlayerName => Container.State.DisplayNameText;
    }
}
