/*
 * Checks the small widgets of the match HUD and the way input is switched during a match. Widget
 * models are fed through event receivers, and what they show is read from recorded lists. The
 * leaderboard tests share one LeaderboardEventReceiver; Stand turns scores into a ranking for it,
 * and RowsOf turns the rows of a panel into text. The input tests put a CoreControlsManager over
 * simulated devices and look at which actions get through. GameHost supplies the frames where
 * something has to take effect over time.
 */
using System.Reactive.Linq;
using Engine.Hosting;
using Engine.Input;
using Engine.Netcode;
using Engine.Reactive;
using Pexa.Client.Input;
using Pexa.Client.UI.BattleUI;
using Pexa.Common.GameFlow;
using Pexa.Meta.Configs.Settings;
using Pexa.Meta.Platform.MetaInputService;
using Pexa.Meta.PresentationModels;

namespace Pexa.Meta.Tests;

public sealed class HudWidgetTests : IDisposable
{
    readonly GameHost _host = new();
    readonly InputDevices _devices = new();
    readonly LeaderboardEventReceiver _board = new();

    public void Dispose() => _host.Dispose();

    [Fact]
    public void A_bad_line_has_to_get_good_before_it_counts_as_stable()
    {
        var line = new NetworkStatusEventReceiver();
        var status = new NetworkStatusPresentationModel(line, new MatchmakingSettings());
        var states = status.State.Recorded();
        var pings = status.Ping.Recorded();
        // Each value gets a frame of its own, so the six states below answer to the six values in
        // order. 130 stays Average because it follows 160, while 120 at the start is Stable; 200
        // is Poor and 199 is not.
        foreach (var rtt in (float[])[120, 160, 130, 200, 199, 57.9f])
        {
            line.UpdateRtt(rtt);
            _host.RunFrame(0.51f);
        }

        Assert.Equal("Stable Average Average Poor Average Stable", string.Join(' ', states));
        // 57.9 is shown as 57: the fraction is cut off, not rounded.
        Assert.Equal("57 ms", pings[^1].Text);
    }

    [Fact]
    public void The_board_keeps_its_list_while_places_change_and_never_shares_one()
    {
        using var panel = NewPanel();
        // P0 and P1 tie at 5 and still get places 1 and 2, in the order of their records. P2 comes
        // third and gets no cup, since two players qualify.
        Stand(own: 2, 5, 5, 0);
        var lists = panel.Players.Recorded();
        Assert.Equal("1 P0 Cup, 2 P1 Cup, 3 P2 Default", RowsOf(lists));

        Stand(own: 2, 5, 5, 9);
        Assert.Equal("1 P2 Cup, 2 P0 Cup, 3 P1 Default", RowsOf(lists));
        // One list was emitted for both rankings, so the second one changed the rows inside it.
        Assert.Single(lists);
    }

    [Fact]
    public void Who_finishes_a_race_stands_on_top_and_who_is_out_stands_there_no_longer()
    {
        using var panel = NewPanel();
        var lists = panel.Players.Recorded();
        // P1 and P2 have both finished, and the earlier tick wins: 90 stands above 95. P0 has no
        // finish and comes last.
        LeaderboardRecordModel[] racers = [Racer(0, gates: 8), Racer(1, gates: 9, finish: 95), Racer(2, 9, finish: 90)];
        Show();
        Assert.Equal("1 P2 Passed, 2 P1 Passed, 3 P0 Default", RowsOf(lists));

        // Replaces the entry in the array that Show reads, so the next call sends the changed
        // standing. P2 keeps its finish and yet leaves the list, and the others move up.
        racers[2] = racers[2] with { IsDropped = true };
        Show();
        Assert.Equal("1 P1 Passed, 2 P0 Default", RowsOf(lists));

        void Show() => _board.UpdateLeaderboard(racers, new(UIWinCondition.Race, 0, 9), teamsToPass: 2);

        // A finish tick also makes the racer a winner; without one the tick stays at its default.
        static LeaderboardRecordModel Racer(uint id, int gates, uint? finish = null) =>
            new()
            {
                Id = id,
                Name = new($"P{id}", false, default),
                IsWinner = finish != null,
                ScoreInfoData = new(
                    UIWinCondition.Race,
                    0,
                    gates,
                    finish is { } tick ? new NetworkTick(tick) : default
                ),
                WinCondition = UIWinCondition.Race,
            };
    }

    [Theory]
    [InlineData(2, 3, QualifiedState.Leading)]
    [InlineData(3, 4, QualifiedState.Default)]
    [InlineData(-1, 0, QualifiedState.Default)]
    public void The_cup_is_for_the_first_three(int own, int place, QualifiedState state)
    {
        // An own index of -1 marks no record as the local player, which gives place 0 and no cup.
        // With index 2 the score of 4 is third, the last place that still leads.
        var indicator = new QualifiedPlayerPlacePresentationModel(_board);
        // Fetched before there is a ranking and read after it, so the label has to be updated in
        // place.
        var label = indicator.Progress.Recorded()[0];

        Stand(own, 9, 7, 4, 1);

        Assert.Equal((place, state), (label.CurrentValue, indicator.State.Recorded()[0]));
    }

    [Fact]
    public void The_qualified_are_counted_while_a_round_is_played()
    {
        var score = new GameScoreUIEventReceiver();
        var label = new QualifiedPlayerScorePresentationModel(score).Progress.Recorded()[0];
        var texts = label.Label.Recorded();
        // The counts sent are the same in all three states, yet they show up as 2 / 6 just for
        // Play; otherwise the text is 0.
        foreach (var state in (GameFlowState[])[GameFlowState.Ready, GameFlowState.Play, GameFlowState.GameIsOver])
            score.UpdateGameScore(
                new GameScoreModel
                {
                    GameFlowState = state,
                    WinnersCount = 2,
                    WinnersToPass = 6,
                }
            );

        Assert.Equal("0, 2 / 6, 0", string.Join(", ", texts));
    }

    [Fact]
    public void Keys_follow_what_covers_the_match()
    {
        using var controls = new PexaInputControls(_devices);
        var isLoading = new ReactiveProperty<bool>(true);
        var isInSettings = new ReactiveProperty<bool>(true);
        var manager = new CoreControlsManager(controls, new InputDeviceDetector(_devices), isLoading, isInSettings);
        // Both covers are on at this point. Loading blocks all three actions, and once it ends the
        // open settings still let Back through.
        using var enabled = manager.Enable();
        Assert.Equal((false, false, false), Working());

        isLoading.Value = false;
        Assert.Equal((true, false, false), Working());
        isInSettings.Value = false;
        // With the settings closed, the open wheel holds back the camera alone, and hiding it
        // frees the last of the three.
        manager.WheelShow();
        Assert.Equal((true, true, false), Working());
        manager.WheelHide();
        Assert.Equal((true, true, true), Working());

        (bool Menus, bool Hero, bool Camera) Working() =>
            (controls.UI.Back.Enabled, controls.Combat.Tap.Enabled, controls.Movement.FreeLook.Enabled);
    }

    [Fact]
    public void A_taunt_chosen_while_running_stops_the_hero_until_the_keys_are_released()
    {
        using var controls = new PexaInputControls(_devices);
        // Serves as the loading flag and the settings flag at once, so neither covers the match.
        var never = new ReactiveProperty<bool>(false);
        var manager = new CoreControlsManager(controls, new InputDeviceDetector(_devices), never, never);
        using var enabled = manager.Enable();
        _devices.Set(Key.W, true);
        manager.WheelShow();
        Assert.True(controls.Movement.Move.IsPressed);

        // The taunt is called while W is down. After the wheel is hidden the key is still held,
        // but Move no longer counts it as pressed.
        manager.OnCallTaunt();
        manager.WheelHide();
        _host.RunFrame(0.1f);
        Assert.False(controls.Movement.Move.IsPressed);

        _devices.Set(Key.W, false);
        // The release gets a frame of its own before the key goes down again; the new press then
        // counts without another frame.
        _host.RunFrame(0.1f);
        _devices.Set(Key.W, true);
        Assert.True(controls.Movement.Move.IsPressed);
    }

    /// <summary>
    /// The panel listens to the shared _board, so a ranking sent there reaches it. The caller has
    /// to dispose it.
    /// </summary>
    CoreLeaderboardPanelPresentationModel NewPanel() =>
        new(
            _board,
            new CoreLeaderboardConfig(
                [new(LeaderboardPlayerLabelState.Default, 0), new(LeaderboardPlayerLabelState.Passed, 1)],
                false,
                false,
                false
            ),
            new InputDeviceDetector(_devices),
            shown: true,
            showBackground: false
        );

    /// <summary>
    /// Takes the last list and reads the rows as they are at the time of the call, so the same list
    /// gives a new text after its rows have changed.
    /// </summary>
    static string RowsOf(IReadOnlyList<CommonCollectionModel> lists) =>
        string.Join(
            ", ",
            lists[^1]
                .Items.Cast<ILeaderboardPlayerLabelPresentationModel>()
                .Select(row => $"{row.Place.Value} {row.NameLabel.LabelValue} {row.State.Value}")
        );

    /// <summary>Shows a ranking with these scores, in a round that the clock ends and in which two players
    /// qualify.</summary>
    void Stand(int own, params int[] scores)
    {
        // The id, the name and the match with own all come from the index: the second score
        // belongs to P1. Records are sent in the order given, and the sorting is left to the
        // models.
        var records = scores.Select(
            (score, i) =>
                new LeaderboardRecordModel
                {
                    Id = (uint)i,
                    Name = new($"P{i}", false, default),
                    IsLocalPlayer = i == own,
                    ScoreInfoData = new(UIWinCondition.Timer, score, 0),
                    WinCondition = UIWinCondition.Timer,
                }
        );
        _board.UpdateLeaderboard([.. records], new(UIWinCondition.Timer, 0, 0), teamsToPass: 2);
    }
}
