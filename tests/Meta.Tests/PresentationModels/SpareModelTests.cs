/*
 * Covers a mixed set of models and services, each test standing alone: promotions, match setup,
 * rule caching, badges, advertisement cards, store rating, scene loading steps and reminder
 * pictures. The constructor opens the menus, whose container makes or injects most of the
 * subjects; the rest come from the session or are built by hand. The small classes at the end
 * stand in for scene loaders or open up a base class so that a test can drive it.
 */
using Engine.Injection;
using Engine.Scenes;
using Engine.UI;
using JsTools;
using Pexa.Meta.Models.Loot;
using Pexa.Meta.Network;
using Pexa.Meta.Operations;
using Pexa.Meta.Platform.Notifications;
using Pexa.Meta.PresentationModels;
using Pexa.Meta.Presenters.Common;
using Pexa.Meta.State;
using Pexa.Platform.Js;
using static Pexa.Meta.Tests.SessionEconomy;
using States = Pexa.Meta.PresentationModels.PromoOfferForPopupPresentationModel.States;

namespace Pexa.Meta.Tests;

/// <summary>Tests models that need a player, and that nothing in the game creates yet.</summary>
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
        // Subscribed before the first purchase, so the list holds the states of both attempts.
        var states = promo.OnChangeState.Recorded();
        var rubies = _session.Balance(Ruby);

        promo.BuyPromoOffer();
        _session.AwaitDialog<PurchaseConfirmComplexOfferPopupData>().PriceButton.Click();
        _session.Settle();
        Assert.Equal(rubies - offer.Price!.Amount, _session.Balance(Ruby));

        // The first purchase used up the rubies needed for another. This attempt goes straight to
        // NotEnoughMoney, without a second ConfirmPurchase.
        promo.BuyPromoOffer();
        Assert.Equal(
            [States.ConfirmPurchase, States.Purchased, States.AfterMoneyBought, States.NotEnoughMoney],
            states
        );
    }

    [Fact]
    public void A_match_without_a_server_gets_the_player_with_their_looks()
    {
        var setup = _menus.Get<PlayerSetupFactory>().GetPlayerSetup();

        Assert.Equal("Tester", setup.PlayerInfo.Name.Text);
        Assert.Equal(_session.Player.Formations.ActiveHeroId, setup.PlayerInfo.Skin.Id);
        // Compares ids in sequence, so the order of the wheel slots has to survive too.
        Assert.Equal(
            _session.Player.PlayerCustomization.WheelList.Select(slot => slot.Id),
            setup.WheelSlots.Select(slot => slot.Id)
        );
    }

    [Fact]
    public void The_results_of_rules_are_forgotten_with_their_scene()
    {
        var cache = _session.Get<IJsCache>();
        // Without this check, the zero after disposal would also pass for a cache that was never
        // filled.
        Assert.DoesNotContain("JSCacheObjectsCount: 0;", cache.GetDebugData());
        // The cache is taken from the session, so it can still be asked after the menus container
        // is gone.
        _menus.Dispose();
        Assert.Contains("JSCacheObjectsCount: 0;", cache.GetDebugData());
    }

    [Fact]
    public void A_view_of_the_player_is_handed_their_state()
    {
        // The view is added bare and injected by hand afterwards, which is what gives it the
        // player's state.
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
        // Consume sets the mark that later numbers are measured from: 7 - 5 gives 2, while 3 lies
        // below the mark and gives 0, not -2.
        badge.Consume(5);
        badge.Reach(7);
        badge.Reach(3);
        Assert.Equal([0, 5, 0, 2, 0], counts);
    }

    [Fact]
    public void Quests_count_as_new_or_completed_when_they_become_so_after_the_first_sight()
    {
        var badge = default(BadgeNotificationIconType);
        using var fresh = _menus.Make<BaseNewQuestNotificator>(badge, QuestType.DAILY_QUEST);
        using var completed = _menus.Make<BaseCompletedQuestNotificator>(badge, QuestType.DAILY_QUEST);
        // Quests have to be dealt before Initialize, as those present at that point are the first
        // sight and do not count as new.
        _session.Settle();
        fresh.Initialize();
        completed.Initialize();
        var news = fresh.Count.Recorded();
        var completions = completed.Count.Recorded();
        var quest = _session.Player.QuestData.GetQuests(QuestType.DAILY_QUEST).First().Id;

        _session.Run(new CheatCommand.AddQuestProgress(quest, int.MaxValue));
        Assert.Equal((0, 1), (news[^1], completions[^1]));

        // Takes the quest off the list of seen ones, so it counts as new again. The progress on
        // another quest changes the state once more, after which the count reads 1.
        fresh.RemoveConsumedNotificators([quest]);
        _session.Run(
            new CheatCommand.AddQuestProgress(_session.Player.QuestData.GetQuests(QuestType.DAILY_QUEST).Last().Id, 1)
        );
        Assert.Equal(1, news[^1]);
    }

    [Theory]
    [InlineData(AdsCardState.Default, "More of it all")]
    [InlineData(AdsCardState.Prestige, "More tokens")]
    public void The_card_of_an_advertisement_says_what_it_would_add(AdsCardState state, string caption)
    {
        var reward = new AdRewardPresentationModel(
            new RewardData(pexaDTO.AdPlace.AdShopBonusReward),
            _menus.Get<IRewardCardModelFactory>(),
            state
        );

        var view = _menus.Get<IPoolableControlsFactory>().Create(reward, _session.UI.Canvases[0].Object);
        _session.Frames(5);

        // Only visible labels are searched; a caption that exists but is hidden does not pass.
        Assert.Contains(caption, Kit.All<Label>(view.Object, hiddenToo: false).Select(label => label.Text));
    }

    [Fact]
    public void A_store_without_a_question_of_its_own_is_rated_on_its_page()
    {
        var page = "";
        // Takes the place of the call that opens a page: it keeps the last argument as the address
        // and reports success when that is not empty.
        var rating = new GoToTheStore(
            _session.Mediator,
            _menus.Get<IToastPublisher>(),
            (_, arguments) => (page = arguments[^1]) != ""
        );

        rating.ShowRateUs();

        Assert.Matches("^http.*/rate$", page);
    }

    [Fact]
    public void A_start_can_lead_straight_to_a_match_or_to_the_launcher()
    {
        var connection = _session.Get<PexaNetworkChainObserver>();
        var match = new Loader<CoreSceneLoader.Data>();
        var launcher = new Loader<DebugMatchmakingSceneLoader.Data>();

        // The steps run to their end, but the loaders only note the request, so no scene is
        // loaded.
        _session.Await(new LoadCoreSceneLoadingNavigatorStep(connection, match).GetStep());
        _session.Await(new LoadDebugMatchmakingSceneLoadingNavigatorStep(connection, launcher).GetStep());

        Assert.False(Assert.Single(match.Loads).ShowPreloader);
        Assert.Single(launcher.Loads);
    }

    [Fact]
    public void A_reminder_gets_its_picture_by_path_or_from_an_atlas()
    {
        var pictures = _session.Get<INotificationSpriteProvider>();

        var coin = pictures.GetSprite("icons/coin");

        // Same instance, not just an equal picture: the path and the atlas entry lead to one
        // sprite.
        Assert.Same(coin, pictures.GetSpriteFromAtlas("Sprites/Icons.spriteatlas", "coin"));
        Assert.NotSame(coin, pictures.GetSpriteFromAtlas("Sprites/Icons.spriteatlas", "lock"));
    }

    [Fact]
    public void A_value_of_the_rules_is_read_once()
    {
        var rules = (JSExecutor)_session.Get<IJsExecutor>();
        // Made before the script defines answer, which works because the value is read at the
        // first Get and kept. That is why 8 is not seen below.
        var value = new JsValueProvider<int>("answer", rules, new PrimitiveTypesConverters.IntJsConverter());
        rules.Execute("var answer = 7;");
        Assert.Equal(7, value.Get());

        rules.Execute("answer = 8;");
        Assert.Equal(7, value.Get());
    }

    /// <summary>
    /// Notes each request and never has a scene, so a step can be checked by what it asked to load.
    /// </summary>
    sealed class Loader<T> : ISceneLoader<T>
    {
        public List<T> Loads { get; } = [];
        public LoadedScene? Scene => null;

        public void Load(T data) => Loads.Add(data);
    }

    /// <summary>
    /// Lets a test set the number directly. It subscribes to nothing, so the count moves only
    /// through Reach and Consume.
    /// </summary>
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
