/*
 * Follows rewards from the player's orders and stored loot to the windows that show them, using a
 * whole Session with client and server state. Tests put loot in through cheat commands or the loot
 * storage, open the menus or a navigator, then read windows from the dialog queue through Shown
 * and NextWindow. AssertSamePlayer closes several tests to check that both sides still agree on
 * the player. xUnit makes a new instance per test, so the session is not shared between them.
 */
using System.Reactive.Linq;
using Engine.Injection;
using Pexa.Client.UI.BattleUI;
using Pexa.Meta.Models;
using Pexa.Meta.Models.Loot;
using Pexa.Meta.Operations;
using Pexa.Meta.PresentationModels;
using Pexa.Meta.State;
using static Pexa.Meta.Tests.SessionEconomy;

namespace Pexa.Meta.Tests;

public sealed class RewardFlowTests : IDisposable
{
    readonly Session _session = new();

    /// <summary>
    /// Reads the queue anew at each use, so it can change between two statements, and is null when
    /// no dialog is up.
    /// </summary>
    BaseDialogData? Shown => _session.Get<IDialogDataQueue>().CurrentItem.Value;

    public void Dispose() => _session.Dispose();

    [Fact]
    public void Orders_are_shown_oldest_first_and_given_when_they_are_shown()
    {
        var before = _session.Balance(Gold);
        Order(GoldLoot(10));
        Order(
            new()
            {
                Points =
                {
                    new pexaDTO.RoadmapPoints { Type = (int)RoadmapType.RM_STYLE, Amount = 5 },
                },
            }
        );
        Order(GoldLoot(200));
        _session.OpenMenus();

        Assert.Equal([10], AmountsIn(NextWindow()));
        // Just the first order has been paid out here, although the one of 200 is already waiting.
        // An order is given when its window comes up, not when the menus open.
        Assert.Equal(before + 10, _session.Balance(Gold));
        Shown!.Close();

        // Style points alone get no window.
        Assert.Equal([200], AmountsIn(NextWindow()));
        Assert.Equal(5, _session.Player.PlayerProgress.StylePoints);
        Shown!.Close();

        Assert.False(_session.Player.HasUnacceptedOrders());
        _session.AssertSamePlayer();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_paid_upgrade_is_given_at_the_next_start(bool wasAccepted)
    {
        const int hero = 1;
        Order(
            _session
                .Ask(new ShopQuery.GetOffers(pexaDTO.ShopType.SkinUpgradesShop))
                .First(offer => offer.Id == 7012)
                .Loot
        );
        // The two cases leave the order accepted or still pending when the session starts again.
        // Either way the hero must end at level 2, with no order left over.
        if (wasAccepted)
            _session.AcceptOrders();
        _session.Settle();
        _session.Start();
        _session.OpenMenus();

        _session.Until(() => _session.Player.GetHeroById(hero)!.Value.Level == 2);
        Assert.False(_session.Player.HasUnacceptedOrders());
        _session.AssertSamePlayer();
    }

    [Fact]
    public void Each_stored_reward_gets_one_window_however_often_it_is_asked_for_and_an_empty_one_none()
    {
        var navigator = _session.OpenMenus().Get<IMetaNavigator>();
        // The second loot is empty and must be skipped, so four entries make three windows.
        foreach (var loot in new[] { GoldLoot(1), new(), GoldLoot(2), GoldLoot(3) })
            _session.Get<ILootStorage>().Add(loot, _session.Player, AssetsChangeReason.QuestReward);
        _session.Frames(2);

        // Repeated requests must not queue a reward twice; a duplicate would appear in the list of
        // seen amounts.
        for (var i = 0; i < 3; i++)
            navigator.OpenReward();

        var seen = new List<int>();
        // No frames run inside the loop, so closing a window has to bring up the next one at once.
        // The loop ends when Shown is null or another kind of dialog.
        while (Shown is RewardsDialogData window)
        {
            seen.AddRange(AmountsIn(window));
            window.Close();
        }
        Assert.Equal([1, 2, 3], seen);
        Assert.Equal(0, _session.Get<ICurrentRewardInfoProvider>().Count);
    }

    [Fact]
    public void Windows_of_rewards_go_with_the_menus_and_what_was_not_seen_comes_back_with_them()
    {
        var navigator = _session.OpenMenus().Get<IMetaNavigator>();
        foreach (var amount in new[] { 1, 2, 3 })
            _session.Get<ILootStorage>().Add(GoldLoot(amount), _session.Player, AssetsChangeReason.QuestReward);
        navigator.OpenReward();
        Assert.Equal([1], AmountsIn(NextWindow()));

        // Opening the menus again drops the window of 1, which counts as seen. The rewards of 2
        // and 3 return without another call to OpenReward.
        _session.OpenMenus();
        Assert.Equal([2], AmountsIn(NextWindow()));
        Shown!.Close();
        Assert.Equal([3], AmountsIn(NextWindow()));
    }

    [Theory]
    [InlineData(false, FightTRewardCloseType.PlayAgain)]
    [InlineData(true, FightTRewardCloseType.Default)]
    public void After_a_match_come_the_quests_then_its_reward_and_only_a_lone_player_plays_again(
        bool isCoop,
        FightTRewardCloseType expected
    )
    {
        var navigator = WinMatch(isCoop);
        var results = navigator.TryOpenBattleReward(out var hasReward).Recorded();

        Assert.True(hasReward);
        Assert.Equal(RewardsWindowType.Quests, NextWindow().WindowType);
        Dismiss();

        var reward = Assert.IsType<FightRewardsDialogData>(Shown);
        reward.Show();
        // Pressing the button merely notes the choice. The result is published after the window is
        // closed and dequeued, hence the empty list just below.
        reward.PlayAgain();
        Assert.Empty(results);
        Dismiss();

        Assert.Equal([expected], results);
        Assert.False(_session.Player.HasUnacceptedOrders());
        _session.AssertSamePlayer();
    }

    [Fact]
    public void An_advertisement_adds_to_the_cards_what_it_adds_to_the_wallet()
    {
        // The first matches offer none.
        while (
            _session.Player.GetUnacceptedOrders().All(order => !order.Delta.Loot.HasAds())
            && _session.Player.BattleData.NumberOfGames < 10
        )
        {
            // Clears the last match's order before playing another, which keeps a single order for
            // the call to Single below. The limit of ten games stops the loop if no advertisement
            // ever turns up.
            _session.AcceptOrders();
            WinMatch(isCoop: false);
        }
        var order = _session.Player.GetUnacceptedOrders().Single();
        // Taken before the order is accepted, so the final balance has to cover both the plain
        // reward and the advertisement's addition, as the card does.
        var before = _session.Balance(Gold);
        var info = _session.Get<IRewardInfoFactory>().Create(order.Delta.Loot.ToDto(), order.Delta.Source);
        var window = new RewardsDialogData(CreateServices(), info);
        var plain = AmountsIn(window)[0];
        _session.AcceptOrders();

        window.GiveAdReward(info);
        _session.AssertSamePlayer();

        Assert.True(AmountsIn(window)[0] > plain);
        Assert.Equal(before + AmountsIn(window)[0], _session.Balance(Gold));
    }

    static pexaDTO.Loot GoldLoot(int amount) =>
        new()
        {
            Currencies =
            {
                new pexaDTO.Currency { Type = Gold, Amount = amount },
            },
        };

    /// <summary>
    /// Takes the latest list of cards the window has published, so calling it again after a change
    /// gives the new amounts. The cast throws if a card is not a reward.
    /// </summary>
    static List<int> AmountsIn(RewardsDialogData window) =>
        [
            .. window
                .CollectionModel.Recorded()[^1]
                .Items.Cast<IRewardPresentationModel>()
                .Select(card => card.RewardData.Amount()),
        ];

    /// <summary>
    /// Pending leaves the loot as an unaccepted order instead of paying it out at once.
    /// </summary>
    void Order(pexaDTO.Loot loot) => _session.Run(new CheatCommand.CheatLootCommand(loot, Pending: true, default));

    /// <summary>
    /// Waits for a reward window, then lets the acceptance of its order finish, so callers can
    /// check balances right away. A dialog of another kind in front would keep it waiting.
    /// </summary>
    RewardsDialogData NextWindow()
    {
        _session.Until(() => Shown is RewardsDialogData);

        // It is accepted after what the menus have asked the server.
        _session.Settle();
        _session.Frames(2);
        return (RewardsDialogData)Shown!;
    }

    /// <summary>Closes the next window as a dialog widget does, since there is none outside a scene.</summary>
    void Dismiss()
    {
        var window = NextWindow();
        window.Close();
        _session.Get<IDialogDataQueue>().Dequeue(window);
    }

    FightRewardNavigator WinMatch(bool isCoop)
    {
        _session.Run(
            new CheatCommand.CheatFinishBattle(
                _session.Player.Formations.ActiveHeroId,
                pexaDTO.PlayerBattleStatus.Won,
                3
            )
        );
        // The order for the win arrives later than the command, and the navigator needs it to have
        // a reward to open.
        _session.Until(() => _session.Player.HasUnacceptedOrders());

        var result = new RoundResultUIEventReceiver();
        // The player list can stay empty, since what the tests vary is the co-op flag, which
        // decides whether playing again is allowed.
        result.UpdateRoundResultPlayers([], isCoop, teamsToPass: 1, isWinnerExist: true);
        return _session.Services.Make<FightRewardNavigator>(CreateServices(), result);
    }

    RewardWindowServices CreateServices() =>
        _session.Services.Make<RewardWindowServices>(
            _session.Services.Make<QuestModelFactory>(),
            _session.Services.Make<UpgradeWindowModelFactory>()
        );
}
