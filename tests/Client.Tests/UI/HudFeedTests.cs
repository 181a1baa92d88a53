using Engine.Entities;
using Engine.Netcode;
using Pexa.Client.Flow;
using Pexa.Client.UI.BattleUI;
using Pexa.Common.Character;
using Pexa.Common.Character.DeathInfo;
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.GameFlow;
using Pexa.Common.Player;
using Pexa.Common.Score;
using Pexa.Common.Team;

namespace Pexa.Tests;

public sealed class HudFeedTests
{
    [Fact]
    public void A_blitz_is_told_from_its_preloader_to_its_ranked_result()
    {
        using var game = new ShownMatch("Coin Cup");
        var preloader = game.Find<IPreloaderEventReceiver>();
        var flow = game.Find<IGameFlowEventReceiver>();
        var board = game.Find<ILeaderboardEventReceiver>();
        var result = game.Find<IRoundResultUIEventReceiver>();
        var states = new List<GameFlowState>();
        var multiplier = 0f;
        flow.OnUpdateGameFlowState += states.Add;
        game.Find<IGameScoreUIEventReceiver>().OnMultiplierUpdate.Subscribe(stage => multiplier = stage.Multiplier);
        Assert.Equal(CorePreloaderState.BasicPreloader, preloader.PreloaderState.Value);

        preloader.SetClientPreparationState(false);
        game.Until(() => game.World.HasSingleton<PrepareBattleData>());
        game.Run(30);
        Assert.Equal(CorePreloaderState.LevelSelectPreloader, preloader.PreloaderState.Value);
        Assert.Contains(preloader.GetLevelSelectSelectedMap(), preloader.GetLevelSelectMapPool());
        preloader.SetClientPreparationState(true);
        game.UntilPlay();
        game.Run(6);
        Assert.Equal(CorePreloaderState.None, preloader.PreloaderState.Value);
        Assert.EndsWith("_rule", game.Find<IGameModeUIEventReceiver>().GameModeModel.RuleDescription.Text);
        Assert.Equal(WheelSlot.MaxSlots, game.Find<ICustomizationWheelEventReceiver>().WheelSlots.Count);
        Assert.Equal(12, game.Find<NickNameViewProvider>().Object.Children.Count);
        Assert.Equal(1, multiplier);

        game.SetScore(game.Player, 500);
        game.LeaveSeconds(1);
        game.Run(6);
        Assert.Equal(2, multiplier);
        Assert.Equal(
            500,
            game.Find<IGameScoreUIEventReceiver>().GameScore.CurrentPlayerScore.GetCurrentConditionScore()
        );
        Assert.True(board.LeaderboardRecords.MaxBy(record => record.ScoreInfoData).IsLocalPlayer);

        game.Until(() => result.WinnerExist && result.TeamsToPass == 6);
        Assert.True(
            result.RoundResultTeams[0] is { Ranking.Place: 1, TeamInfo.LocalPlayerTeam: true, HasWinner: true }
        );
        game.Match.Dispose();
        Assert.Equal([GameFlowState.Play, GameFlowState.RoundIsOver, GameFlowState.GameIsOver], states[^3..]);
        Assert.Equal(1, flow.LastWonRound);
    }

    [Theory]
    [InlineData(30, PlayerDeathState.KilledByPlayer)]
    [InlineData(600, PlayerDeathState.Suicide)]
    public void A_death_is_somebodys_doing_only_soon_after_their_hit(int ticksAgo, PlayerDeathState expected)
    {
        using var game = new ShownMatch("cushion-court");
        var death = game.Find<IPlayerDeathEventReceiver>();
        game.UntilPlay();
        var bot = game.Bots[0];

        game.World.Set(game.Hero, new HitmarkHolder { Player = bot, HitTick = game.Now.Add(-ticksAgo) });
        game.World.Get<Health>(game.Hero).Hp = 0;
        game.World.Add(game.Hero, new DeathInfo { Index = 99 });
        game.Until(() => death.State.Value != PlayerDeathState.Alive, 10);

        Assert.Equal(expected, death.State.Value);
        if (expected == PlayerDeathState.KilledByPlayer)
            Assert.Equal((game.World.Get<Name>(bot).Value, -1), (death.KillerName.Value, death.KillerPickup.PickupId));
        else
            Assert.Equal(
                "deaths/fall",
                EnvironmentDeathCardTable.Read(ShownMatch.Folder).CardAt(death.KillerObjectIndex).IconPath
            );
        game.Until(() => death.State.Value == PlayerDeathState.Alive, 300);
    }

    [Fact]
    public void Standings_rank_by_gates_then_points_then_the_earlier_time()
    {
        UIScoreInfoData[] worstFirst =
        [
            new(UIWinCondition.Race, 100, 2),
            new(UIWinCondition.Race, 0, 3),
            new(UIWinCondition.Race, 0, 3, new NetworkTick(90)),
            new(UIWinCondition.Race, 0, 3, new NetworkTick(50)),
            new(UIWinCondition.Race, 1, 3),
        ];

        Assert.All(worstFirst.Zip(worstFirst.Skip(1)), pair => Assert.True(pair.First < pair.Second));
        Assert.True(worstFirst[2] == worstFirst[3]);
    }

    [Fact]
    public void The_feeds_allocate_nothing_in_play()
    {
        using var game = new ShownMatch("toybox");
        game.Find<ILeaderboardEventReceiver>().OnUpdate += () => { };
        game.UntilPlay();
        game.Run(30);
        var feeds = game
            .World.System<PresentationGroup>()
            .Members.Where(system => system.GetType().Namespace == typeof(HudFeed<>).Namespace)
            .ToArray();
        Assert.NotEmpty(feeds);

        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var frame = 0; frame < 30; frame++)
            foreach (var feed in feeds)
                feed.UpdateNow();

        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }
}
