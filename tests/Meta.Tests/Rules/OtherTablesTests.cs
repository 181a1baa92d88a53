/*
 * Appends lines of script to a copy of the game's rule and data files, then plays a session on the
 * result to see that menus and server follow the changed tables. With makes the edit and returns
 * the session, so the edit is in place before any script is read. Tests then drive the
 * presentation models by clicks or read the lists they publish. The edited folder belongs to the
 * test instance and is disposed after the test, once its session is gone.
 */
using Pexa.Meta.Models.Navigators;
using Pexa.Meta.Operations;
using Pexa.Meta.PresentationModels;
using Pexa.Meta.Presenters.Modules.Gacha;
using Pexa.Meta.State;
using Pexa.Meta.State.Helpers;
using static Pexa.Meta.Tests.SessionEconomy;
using ShopType = pexaDTO.ShopType;

namespace Pexa.Meta.Tests;

/// <summary>Tests what the menus can do once a designer changes the tables.</summary>
public sealed class OtherTablesTests : IDisposable
{
    /// <summary>
    /// Fields spliced into an Ads entry: no free advertisement, and one paid use at ten rubies.
    /// </summary>
    const string ForRubies = "ads: 0, paid: 1, price: Price.rubies(10)";

    readonly EditedContent _content = new();

    public void Dispose() => _content.Dispose();

    [Fact]
    public void Rubies_stand_in_for_the_ad_of_a_roll_as_often_as_the_table_says()
    {
        const int classic = 2;
        using var session = With("data/ads.js", $"Ads[AdPlace.Gacha] = {{ type: AdType.Roll, {ForRubies} }};");
        var rubies = session.Balance(Ruby);
        var keys = session.Balance(Key);
        var menus = session.OpenMenus();
        using var gacha = menus.Make<GachaModuleModel>(
            new GachaBannersArgs(classic),
            menus.Make<GachaDetailsDialogDataFactory>()
        );
        gacha.Initialize();
        // The recorded list keeps growing as the model publishes, so its last element is the
        // current set of buttons both before and after the click.
        var buttons = gacha.RollButtons.Recorded();

        buttons[^1][2].ButtonModel.Click();
        session.Until(() => session.Player.GachaData.GetGachaById(classic)?.RollCount == 1);

        Assert.Equal((rubies - 10, keys), (session.Balance(Ruby), session.Balance(Key)));
        // The third button was the ruby roll. Its one paid use is spent, so two remain.
        Assert.Equal(2, buttons[^1].Count);
        session.AssertSamePlayer();
    }

    [Fact]
    public void Rubies_deal_new_quests()
    {
        using var session = With("data/ads.js", $"Ads[AdPlace.NewQuests] = {{ type: AdType.SkipWait, {ForRubies} }};");
        var widget = session.OpenMenus().Get<IQuestsWidgetModel>();
        session.Settle();
        // The ids are copied to a list first, because claiming changes the quests that are being
        // read.
        foreach (var id in Daily().Select(quest => quest.Id).ToList())
        {
            session.Run(new CheatCommand.AddQuestProgress(id, int.MaxValue));
            session.Run(new QuestsCommand.ClaimReward(id, Models.LootStorageType.None));
        }
        // Measured after the claims, so that rubies among the quest rewards cannot disturb the
        // comparison.
        var rubies = session.Balance(Ruby);

        // The first click just asks; the price is taken when the confirmation dialog's own button
        // is clicked.
        widget.RefreshButtons.Recorded()[0].Price!.Click();
        var confirm = session.AwaitDialog<RefreshConfirmDialogData>().ButtonWithPriceModel;
        confirm.Click();
        session.Until(() => Daily().All(quest => !quest.Done));

        Assert.Equal(rubies - 10, session.Balance(Ruby));
        session.AssertSamePlayer();

        IEnumerable<Quest> Daily() => session.Player.QuestData.GetQuests(QuestType.DAILY_QUEST);
    }

    [Fact]
    public void Without_banners_the_draw_says_so()
    {
        using var session = With("server/calendar.js", "currentBanners = () => [];");
        var menus = session.OpenMenus();
        menus.Get<IMetaNavigator>().ChangeModule(ModuleName.Gacha);

        // The page may not exist in the first frames. Page then returns null, the comparison is
        // false and the wait goes on.
        session.Until(() => Page()?.Unavailable.Active == true);
        Assert.False(Page()!.Page.Active);

        GachaModulePresenter? Page() =>
            session
                .UI.Canvases.Select(canvas => canvas.Object.Find<GachaModulePresenter>())
                .FirstOrDefault(page => page != null);
    }

    [Fact]
    public void What_shares_a_column_has_a_small_cell()
    {
        using var session = With("rules/shop.js", "CardVisual.layout = Layout.Small;");
        using var shop = session.OpenMenus().Make<ShopModuleModel>();
        shop.SetRectSize(1168);
        var kinds = shop
            .ScrollModel.Recorded()[0]
            .Items.OfType<DoubleOfferSlotModel>()
            .Select(slot => slot.TopItem!.Type)
            .ToList();

        // Ensures that the list holds a hero offer, since the check on all kinds would also pass
        // on an empty list.
        Assert.Contains(PoolableComponentType.ShopSmallOfferHero, kinds);
        Assert.All(kinds, kind => Assert.StartsWith("ShopSmall", kind.ToString()));
    }

    [Fact]
    public void A_daily_section_of_one_column_leaves_room_for_its_sign()
    {
        using var session = With("rules/shop.js", "CardVisual.layout = Layout.Small; Shop.upgrades.slots = 1;");
        using var shop = session.OpenMenus().Make<ShopModuleModel>();
        shop.SetRectSize(1168);
        var offers = shop.ScrollModel.Recorded()[0];
        var signs = shop.TimerScrollModel.Recorded()[0];
        var daily = signs.Items.OfType<SectionTimerPresentationModel>().Where(sign => sign.TimerLabelModel != null);

        Assert.Equal(ShopModuleModel.MinDailySectionWidth, daily.Min(sign => sign.GetSize()));
        // Signs and offers are separate lists that have to stay aligned, so their total lengths
        // must match even though they may hold different numbers of cells. That is why the 16
        // added per cell counts in the sum.
        Assert.Equal(Length(offers), Length(signs));

        static float Length(IRecycleCollectionPresentationModel<IPoolablePresentationModel> list) =>
            list.Items.Sum(cell => list.GetItemLength(cell) + 16);
    }

    /// <summary>
    /// Up to four things are plain cells, each counted as 1. From five on they are grouped in rows
    /// of four with the remainder last: 9 gives 4, 4 and 1.
    /// </summary>
    [Theory]
    [InlineData(4, new[] { 1, 1, 1, 1 })]
    [InlineData(5, new[] { 4, 1 })]
    [InlineData(9, new[] { 4, 4, 1 })]
    public void A_bundle_of_more_than_four_things_has_rows(int things, int[] rows)
    {
        const int hamper = 9003;
        // Ids run upward from 5, so each thing is a different emoji and not a larger amount of the
        // same one.
        var loot = $"Loot.sum(Array.from({{ length: {things} }}, (_, i) => Loot.item(Kind.Emoji, i + 5)))";
        using var session = With("data/shop.js", $"Shop.promos[{hamper}].loot = {loot};");
        session.Run(new CheatCommand.CheatPromoOffer(hamper, Lifetime: 0, Versus: false, Reset: false));
        var offer = session.Ask(new ShopQuery.GeneratePromoOffer(hamper))!.Offer!;
        var factory = session.OpenMenus().Get<IShopOfferModelFactory>();

        var bundle = (ShopComplexOfferPresentationModel)factory.CreateOffer(offer, new(ShopType.PromoShop, []))!;

        Assert.Equal(rows, bundle.Loot.Items.Select(cell => (cell as PoolableScrollContainerModel)?.Items.Count ?? 1));
    }

    Session With(string script, string addition)
    {
        // The addition goes at the end of the script, where it overrides what the shipped lines
        // have already set.
        _content.Edit($"scripts/{script}", text => $"{text}\n{addition}");
        return new(content: _content.Folder);
    }
}
