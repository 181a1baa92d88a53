/*
 * Exercises the shop screen and what its offers lead to: section tabs and highlight, confirmation
 * dialogs, purchases, daily advertisements and promotions. The constructor opens the menus once
 * per test, and shop models are made from that container through OpenShop. Tests record the shop's
 * streams, act through clicks, scrolling or session commands, and then compare the recordings with
 * the player's balance or the dialog at the front of the queue.
 */
using System.Reactive.Linq;
using Engine.Injection;
using Pexa.Meta.Models;
using Pexa.Meta.Operations;
using Pexa.Meta.PresentationModels;
using Pexa.Meta.State;
using Pexa.Utils.GridNavigator;
using static Pexa.Meta.PresentationModels.CurrencyConstants;
using AdPlace = pexaDTO.AdPlace;
using ShopType = pexaDTO.ShopType;

namespace Pexa.Meta.Tests;

public sealed class ShopScreenTests : IDisposable
{
    readonly Session _session = new();
    readonly Container _menus;

    public ShopScreenTests() => _menus = _session.OpenMenus();

    /// <summary>
    /// Read afresh at each use; null when no dialog is waiting.
    /// </summary>
    BaseDialogData? Dialog => _session.Get<IDialogDataQueue>().CurrentItem.Value;

    public void Dispose() => _session.Dispose();

    [Fact]
    public void Small_offers_share_a_column_and_the_highlight_walks_through_it()
    {
        using var shop = OpenShop();
        var strip = shop.ScrollModel.Recorded().Single();
        var tabs = shop.TabModel.Recorded().Single().Items.Cast<TabElementControlModel>().ToList();
        var slot = strip.Items.OfType<DoubleOfferSlotModel>().First();
        var signs = shop.TimerScrollModel.Recorded().Single();
        // Offers and timer signs are separate strips, so their total lengths must match for the
        // signs to stay in line.
        Assert.Equal(Length(strip), Length(signs));

        shop.SelectSectionOnClick(nameof(ShopType.CurrenciesShop));
        // Turning navigation on highlights the first cell of the selected section, here the upper
        // half of the double slot.
        shop.SetOfferNavigationState(true);
        Assert.True(IsHighlighted(slot.TopItem!));
        shop.NavigateThroughOffers(GridNavDirection.Right);
        shop.NavigateThroughOffers(GridNavDirection.Right);
        // Two steps right of the slot stands a cell with nothing beneath it, so Down is refused.
        Assert.False(shop.IsCanNavigate(GridNavDirection.Down));

        shop.NavigateThroughOffers(GridNavDirection.Left);
        shop.NavigateThroughOffers(GridNavDirection.Left);
        // Back on the slot, Down moves from its upper to its lower offer instead of leaving the
        // column.
        shop.NavigateThroughOffers(GridNavDirection.Down);
        Assert.True(IsHighlighted(slot.BottomItem!));
        Assert.False(IsHighlighted(slot.TopItem!));

        // The slot is the leftmost cell of its section, so another step left crosses into the
        // section before it and the active tab follows.
        shop.NavigateThroughOffers(GridNavDirection.Left);
        Assert.Equal(
            "tab_shop_upgrades",
            tabs.Single(tab => tab.State.Value == TabElementState.Active).Name.LabelValue
        );

        shop.NavigateToFirstOffer();
        Assert.True(IsHighlighted(strip.Items[0]));

        // The last recorded entry is the current highlight, because the subscription is made at
        // the time of asking.
        static bool IsHighlighted(IPoolablePresentationModel cell) =>
            ((IHighlightablePresentationModel)cell).IsHighlighted.Recorded()[^1];
        // Adds 16 per cell for the gap, the same for both strips, so only cell lengths and counts
        // can make a difference.
        static float Length(IRecycleCollectionPresentationModel<IPoolablePresentationModel> list) =>
            list.Items.Sum(cell => list.GetItemLength(cell) + 16);
    }

    [Fact]
    public void A_narrow_section_keeps_its_tab_until_it_is_scrolled_away()
    {
        using var shop = OpenShop();
        var strip = shop.ScrollModel.Recorded().Single();
        // The result is not read; the call is there for its subscription.
        shop.TabModel.Recorded();
        // Recorded before the selection, so that the scroll position the shop asks for is caught.
        var asked = shop.SetScrollObservable.Recorded();

        shop.SelectSectionOnClick(nameof(ShopType.SkinUpgradesShop));
        // 100 beyond the requested position the chosen tab must still hold.
        strip.ChangePositionFromScrollRect(asked.Single() + 100);
        Assert.Equal(nameof(ShopType.SkinUpgradesShop), shop.CurrentTab);

        // Position 0 lies in another section, so now the scroll position decides the tab.
        strip.ChangePositionFromScrollRect(0);
        Assert.Equal(nameof(ShopType.DailyShop), shop.CurrentTab);

        shop.SelectPreviousTab();
        Assert.Equal(nameof(ShopType.FreeShop), shop.CurrentTab);
    }

    [Theory]
    [InlineData(pexaDTO.CustomizationType.Emoji, typeof(PurchaseConfirmCustomizationData))]
    [InlineData(pexaDTO.CustomizationType.Avatar, typeof(PurchaseConfirmCustomizationData))]
    [InlineData(pexaDTO.CustomizationType.Taunt, typeof(PurchaseConfirmCustomizationFullscreenData))]
    [InlineData(pexaDTO.CustomizationType.PickupSkin, typeof(PurchaseConfirmCustomizationFullscreenData))]
    public void Each_kind_of_item_has_its_dialog(pexaDTO.CustomizationType kind, Type dialog)
    {
        // Relies on the daily shop holding an offer of each listed kind; First throws if one is
        // missing. The cast is needed because the item keeps its type as a number.
        var offer = _session
            .Ask(new ShopQuery.GetOffers(ShopType.DailyShop))
            .First(offer => offer.Loot.Customizations.Any(item => item.Type == (int)kind));

        _menus.Get<IShopOfferModelFactory>().CreateOffer(offer, new(ShopType.PromoShop, []))!.BuyButton.Click();
        // The dialog is looked at only some frames after the click, not straight after it.
        _session.Frames(10);

        Assert.IsType(dialog, Dialog);
    }

    [Fact]
    public void A_daily_offer_is_bought_once_however_often_its_price_is_pressed()
    {
        // Extra gold, so that the purchase does not end in a dialog for missing currency.
        _session.Grant(
            new()
            {
                Currencies =
                {
                    new pexaDTO.Currency { Type = GOLD, Amount = 1000 },
                },
            }
        );
        var gold = _session.Balance(GOLD);
        using var shop = OpenShop();
        var strips = shop.ScrollModel.Recorded();
        var shards = strips[0].Items.OfType<ShopOfferUnlockPresentationModel>().First();

        shards.BuyButton.Click();
        var price = Assert.IsType<PurchaseConfirmHeroUnlockData>(Dialog).ButtonWithPriceModel;
        price.Click();
        // Pressed again before the session settles, while the first purchase may still be running.
        // One price alone may leave the balance.
        price.Click();
        _session.Settle();

        Assert.Equal(gold - shards.OfferModel.Price!.Amount, _session.Balance(GOLD));
        // Subscribed after the purchase, so the one entry is the final state.
        Assert.Equal([true], shards.IsBought.Recorded());
        // Still a single list: the purchase updated the offer in place, which keeps the reference
        // in shards valid.
        Assert.Single(strips);
        _session.AssertAgrees();
    }

    [Fact]
    public void The_ads_of_a_day_come_back_when_it_ends_whether_they_are_used_up_or_not()
    {
        const AdPlace gift = ShopOfferAdsPresentationModel.AdPlacement;
        using var shop = OpenShop();
        var offer = shop.ScrollModel.Recorded()[0].Items.OfType<ShopOfferAdsPresentationModel>().Single();
        var isBought = offer.IsBought.Recorded();
        var counts = offer.OnUpdateLimit.Recorded();

        // Two of three leave the limit unreached. The counter has to return to 0 the next day in
        // this case as well.
        Watch(2);
        Assert.Equal(["0 / 3", "1 / 3", "2 / 3"], counts);
        _session.Settle();
        _session.Skip(TimeSpan.FromDays(1));
        _session.Until(() => _session.Player.PlayerAds.GetAdDailyCounterByPlace(gift.DtoToMetaState()) == 0);

        // The third video reaches the limit: the offer counts as bought and shows its extra
        // reward, until another day has passed.
        Watch(3);
        Assert.True(isBought[^1]);
        Assert.NotNull(offer.ExtraRewardCard.Recorded()[^1]);

        _session.Settle();
        _session.Skip(TimeSpan.FromDays(1));
        _session.Until(() => !isBought[^1]);

        // Confirms videos by command, without playing any. Loot is generated anew for each round
        // and handed back with the confirmation.
        void Watch(int videos)
        {
            for (var i = 0; i < videos; i++)
                _session.Run(
                    new AdvertisementCommand.ConfirmAdvertisement(
                        gift,
                        _session.Ask(new AdvertisementQuery.GenerateAdvertisingLoot(gift)),
                        LootStorageType.None,
                        offer.OfferModel,
                        ShopType.DailyShop
                    )
                );
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_is_won_elsewhere_is_marked_on_the_shelf(bool isPending)
    {
        using var shop = OpenShop();
        var offers = shop.ScrollModel.Recorded()[0].Items.OfType<IShopOfferBasePresentationModel>();
        var offer = offers.First(offer =>
            offer.ShopType == ShopType.DailyShop && offer.Offer.Model.Loot.Customizations.Count > 0
        );
        // Samples the unaccepted orders at the very moment the mark changes. For a pending gift
        // this gives (true, true): the shelf is marked before the order is accepted.
        var marks = offer.IsBought.Select(isBought => (isBought, _session.Player.HasUnacceptedOrders())).Recorded();

        _session.Run(new CheatCommand.CheatLootCommand(offer.Offer.Model.Loot, isPending, default));

        Assert.Equal([(false, false), (true, isPending)], marks);
    }

    [Fact]
    public void A_promotion_pops_up_once_and_goes_when_its_time_is_over()
    {
        const int hamper = 9003;
        // Lifetime is in seconds here: the skip of 61 below takes the clock just past 60, and the
        // popup has to leave by itself.
        _session.Run(new CheatCommand.CheatPromoOffer(hamper, Lifetime: 60, Versus: false, Reset: false));
        EarnStyle();
        var popup = Assert.IsType<OfferDialogData>(Dialog);
        Assert.Equal(
            [hamper],
            popup.RecycleCollection.Value.Items.Cast<IShopOfferBasePresentationModel>().Select(offer => offer.ID)
        );

        _session.Skip(TimeSpan.FromSeconds(61));
        _session.Until(() => Dialog == null);

        // The same promotion is put up again; having popped up once, it must stay away.
        _session.Run(new CheatCommand.CheatPromoOffer(hamper, Lifetime: 0, Versus: false, Reset: false));
        EarnStyle();
        Assert.Null(Dialog);

        // Earning a style point is what prompts a waiting promotion to pop up; the frames let it
        // reach the queue.
        void EarnStyle()
        {
            _session.GrantPoints(RoadmapType.RM_STYLE, 1);
            _session.Frames(3);
        }
    }

    ShopModuleModel OpenShop()
    {
        var shop = _menus.Make<ShopModuleModel>();
        // The size is set before any list is recorded, so each test sees strips laid out for the
        // same view.
        shop.SetRectSize(1168);
        return shop;
    }
}
