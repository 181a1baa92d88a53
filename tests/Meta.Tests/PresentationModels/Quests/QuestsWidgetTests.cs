/*
 * Drives the daily quests widget against a session's player and checks row order, skipping by
 * advertisement and dealing anew. The constructor settles the session before it records the lists
 * and notes the dealt ids, so the tests can refer to quests by their place in the deal. Progress
 * comes from cheat commands, claims from clicks or commands, and the results are read from the
 * newest recorded list or from the player's state.
 */
using Pexa.Meta.Operations;
using Pexa.Meta.PresentationModels;
using Pexa.Meta.State;

namespace Pexa.Meta.Tests;

public sealed class QuestsWidgetTests : IDisposable
{
    readonly Session _session = new();
    readonly IQuestsWidgetModel _widget;
    readonly List<IReadOnlyList<IQuestLabelModel>> _lists;

    /// <summary>Ids of the quests that were dealt. The last one belongs to the paid pass.</summary>
    readonly int[] _dealt;

    public QuestsWidgetTests()
    {
        _widget = _session.OpenMenus().Get<IQuestsWidgetModel>();
        _session.Settle();
        _lists = _widget.Quests.Recorded();
        _dealt = [.. DailyQuests.Select(quest => quest.Id)];
    }

    IEnumerable<Quest> DailyQuests => _session.Player.QuestData.GetQuests(QuestType.DAILY_QUEST);
    /// <summary>
    /// The widget lists its rows bottom up, so the newest list is reversed to read from the top.
    /// </summary>
    IQuestLabelModel[] TopDown => [.. _lists[^1].Reverse()];

    public void Dispose() => _session.Dispose();

    [Fact]
    public void A_claimed_quest_sinks_below_the_open_ones_but_stays_above_one_that_needs_the_pass()
    {
        var flights = _widget.TriggerFlyAnimation().Recorded();
        FinishAndClaim(_dealt[0]);
        Assert.Equal([_dealt[1], _dealt[2], _dealt[0], _dealt[3]], TopDown.Select(label => label.QuestId));

        // Paying opens the last quest, which then rises above the claimed one.
        _session.Get<PlayerState>().Change(player => player.FandraPassSeason.Paid = true);
        Assert.Equal([_dealt[1], _dealt[2], _dealt[3], _dealt[0]], TopDown.Select(label => label.QuestId));
        // One flight for the claim; the reordering after the payment adds none.
        Assert.Equal([(_dealt[0], 0)], flights);
    }

    [Fact]
    public void Only_the_first_unfinished_quest_can_be_skipped_and_is_then_claimed_once()
    {
        Finish(_dealt[0]);
        // Entry 0 is the button at the moment of subscribing, null where the quest cannot be
        // skipped. Quest 0 is finished, so the second row has the only button.
        var skips = TopDown.Select(label => label.AdsButton.Recorded()[0]).ToArray();
        Assert.Equal([false, true, false, false], skips.Select(button => button != null));

        var points = _session.Player.FandraPassSeason.Points;
        skips[1]!.Click();
        WatchAd();
        _session.Until(() => _session.Player.IsQuestClaimed(_dealt[1]));

        // Exactly 100 points more, so a reward paid twice would fail here.
        Assert.Equal(points + 100, _session.Player.FandraPassSeason.Points);
        Assert.Equal(_dealt.Order(), TopDown.Select(label => label.QuestId).Order());
        _session.AssertSamePlayer();
    }

    [Fact]
    public void When_all_are_done_an_advertisement_deals_new_ones()
    {
        // With quests still open no refresh button is offered at all.
        Assert.Equal(default, _widget.RefreshButtons.Recorded()[0]);
        foreach (var id in _dealt)
        {
            Finish(id);
            _session.Run(new QuestsCommand.ClaimReward(id, Models.LootStorageType.None));
        }

        _widget.RefreshButtons.Recorded()[0].Ad!.Click();
        WatchAd();
        _session.Until(() => DailyQuests.All(quest => !quest.Done));
        _session.AssertSamePlayer();
    }

    void WatchAd() => _session.Answer(true);

    /// <summary>
    /// The largest int exceeds whatever goal the quest has, so the caller need not know it.
    /// </summary>
    void Finish(int id) => _session.Run(new CheatCommand.AddQuestProgress(id, int.MaxValue));

    void FinishAndClaim(int id)
    {
        Finish(id);
        TopDown.Single(label => label.QuestId == id).Click();
        // The click returns nothing to wait on, so the player's state is polled until the claim
        // shows.
        _session.Until(() => _session.Player.IsQuestClaimed(id));
    }
}
