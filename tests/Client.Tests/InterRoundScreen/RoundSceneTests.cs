/*
 * Runs matches past the end of a round and checks the scenes shown there: the qualification
 * between rounds, the winner's celebration after the last, and the line-up of who stands in it.
 * The three match tests set scores, cut the remaining time with LeaveSeconds and then wait for
 * phases of the scene states, since these are passed through while frames run. The line-up test
 * needs no match; it builds a round result from a short text and calls WinnerLineUp directly.
 */
using Engine.Animation;
using Engine.Netcode;
using Engine.Reactive;
using Engine.Transforms;
using Pexa.Client.InterRoundScreen;
using Pexa.Client.QualificationScene;
using Pexa.Client.UI.BattleUI;
using Pexa.Client.WinnerScene;
using Pexa.Common.Character;
using Pexa.Common.Character.Systems;
using Pexa.Common.Character.Taunts;
using Pexa.Common.GameFlow;
using Pexa.Common.InterRoundScene;
using Pexa.Common.Player;
using Pexa.Common.Score;
using Pexa.Common.Spawn.Components;

namespace Pexa.Tests;

[Collection(nameof(ShownMatch))]
public sealed class RoundSceneTests
{
    [Fact]
    public void Between_two_rounds_the_losers_drop_with_their_boxes_and_nothing_is_left_for_the_next()
    {
        using var game = new ShownMatch("Coin Cup");
        var world = game.World;
        // The query is evaluated at each use, so the same variable finds the 12 heroes on stage
        // and later shows that they are gone.
        var heroes = world.Query<StageHeroTag>();
        var told = new List<PlayQualificationTvAnimation>();
        // Subscribed before play begins, as a message reaches only those who listen when it is
        // sent.
        using var watching = MessageBroker.Default.Receive<PlayQualificationTvAnimation>().Subscribe(told.Add);
        game.UntilPlay();
        // Bots get 100, 200, 300 and so on, so no two of them tie for a place.
        foreach (var (index, bot) in game.Bots.Index())
            game.SetScore(bot, 100 * (index + 1));
        game.LeaveSeconds(0.1f);

        game.Until(() => world.Singleton<QualificationSceneState>().CurrentPhase == QualificationSceneState.Phase.End);
        game.Run(20);

        var scene = world.Singleton<QualificationSceneState>();
        Assert.Contains(new PlayQualificationTvAnimation(12, 6), told);
        Assert.Equal(12, heroes.Count);
        Assert.True(world.HasSingleton<MuteTauntSound>());
        // Winners must have started a taunt and losers must be confirmed dead, so each hero shows
        // exactly one of the two.
        foreach (var (id, hero) in scene.IdToCharacter)
        {
            Assert.Equal(scene.IdToWinner[id], world.Get<CharacterTauntData>(hero).StartTick.IsValid);
            Assert.NotEqual(scene.IdToWinner[id], world.Get<IsDead>(hero).Confirmed);
        }
        // A box leads to its player in two steps: its linked entity is the spawner, which
        // SpawnerToPlayer turns into the id. Only a loser's box may have begun to move, which
        // shows as an age above 0.
        foreach (var row in world.Query<AnimatedObject, StageMotion>())
            Assert.NotEqual(
                scene.IdToWinner[scene.SpawnerToPlayer[row.Get<AnimatedObject>().LinkedEntity]],
                row.Get<StageMotion>().Age > 0
            );
        // The deaths above belong to the stage, so the screen of the local player must not report
        // one.
        Assert.Equal(PlayerDeathState.Alive, game.Find<IPlayerDeathEventReceiver>().State.Value);

        game.Until(() => game.Match.Flow is { Round: 2, CurrentState: GameFlowState.Ready });
        Assert.True(heroes.IsEmpty);
        Assert.False(world.HasSingleton<MuteTauntSound>());
        Assert.Null(game.Scene.Find<QualificationTv>());
    }

    [Fact]
    public void The_curtain_opens_even_when_the_next_round_comes_before_the_scene_is_ready()
    {
        using var game = new ShownMatch("Coin Cup");
        var world = game.World;
        game.UntilPlay();
        foreach (var (index, bot) in game.Bots.Index())
            game.SetScore(bot, 100 * (index + 1));
        game.LeaveSeconds(0.1f);
        game.Until(() => IsIn(QualificationSceneState.Phase.WaitForSkinLoading));

        // With this system off no skin finishes loading, which holds the scene in its waiting
        // phase while the match goes on to round 2. It is switched on again so that play can
        // start, and by then the scene must be back at None.
        world.System<UpdateSkinSystem>().Enabled = false;
        game.Until(() => game.Match.Flow is { Round: 2 });
        world.System<UpdateSkinSystem>().Enabled = true;
        game.UntilPlay();

        Assert.Equal(InterRoundSceneState.Phase.None, world.Singleton<InterRoundSceneState>().CurrentPhase);

        bool IsIn(QualificationSceneState.Phase phase) =>
            world.Singleton<QualificationSceneState>().CurrentPhase == phase;
    }

    [Fact]
    public void After_the_last_round_the_winner_celebrates_until_the_scene_says_that_it_is_over()
    {
        using var game = new ShownMatch("coin-garden");
        var world = game.World;
        var finished = 0;
        game.Find<IRoundResultUIEventReceiver>().WinnerSceneFinished += () => finished++;
        game.UntilPlay();
        game.SetScore(game.Player, 500);
        world.Get<Skin>(game.Player).Id = 9999;
        const int Dance = 1;
        world.Get<SocialProfile>(game.Player).VictoryTaunt = Dance;
        game.LeaveSeconds(0.1f);

        game.Until(() => world.Singleton<WinnerSceneState>().CurrentPhase == WinnerSceneState.Phase.WaitForSkinLoading);
        // The fountains may not run before the scene plays, so they are checked here and once more
        // after the phase has changed.
        Assert.True(world.Query<EffectFountain>().IsEmpty);
        game.Until(() => world.Singleton<InterRoundSceneState>().CurrentPhase == InterRoundSceneState.Phase.Play, 60);

        var own = game.HeroOf(world.Query<CloneForInterRoundScene, OwnedLocally>().First);
        Assert.Equal(
            world.Singleton<RespawnSystemPreset>().SpawnPointSet.RespawnPoints[0].Position,
            world.Get<LocalTransform>(own).Position
        );
        Assert.False(world.Query<EffectFountain>().IsEmpty);
        Assert.Equal(0, finished);
        var body = world.Get<ActualSkinData>(own).GradeEntity;
        game.Until(IsTaunting);
        // Ends on whichever comes first, the end of the scene or of the dance. The check after it
        // passes only if the dance was still going on.
        game.Until(() => finished > 0 || !IsTaunting());
        Assert.True(IsTaunting(), "a dance goes on for as long as the scene");

        bool IsTaunting() =>
            TauntExtensions.GetLayerCurrentStateInfo(0, world.Buffer<AnimatorLayer>(body)).State
            == AnimatorHash.Of("Taunt_General");
    }

    /// <summary>A letter is a player, a word a team; capitals have won, and L is the local player.</summary>
    [Theory]
    [InlineData(false, 1, "ab XLy Z", "LXy")]
    [InlineData(false, 1, "al XY", "XY")]
    [InlineData(false, 1, "a l", "")]
    [InlineData(true, 5, "A B C L E", "ABL")]
    [InlineData(true, 4, "A B C D l", "ABC")]
    [InlineData(true, 2, "A B c", "AB")]
    [InlineData(true, 2, "AB CL", "AB")]
    public void Three_spots_go_to_the_winners(bool isBlitz, int teamsToPass, string teams, string expected)
    {
        var result = new RoundResultUpdateSystemState { TeamToPass = teamsToPass };
        foreach (var (index, team) in teams.Split(' ').Index())
        {
            var players = team.Select(letter => new RoundResultPlayerModel
                {
                    Name = $"{letter}",
                    IsWinner = char.IsUpper(letter),
                    IsLocalPlayer = letter is 'l' or 'L',
                })
                .ToList();
            var info = new BaseTeamInfo { LocalPlayerTeam = players.Exists(player => player.IsLocalPlayer) };
            // The place is the position of the word in the text, so the first team has place 1
            // whether it won or not.
            result.Teams.Add(new TeamModel(info, players, new Ranking { Place = index + 1 }));
            // One team of two or more is enough to make the whole result a coop one.
            result.IsCoop |= players.Count > 1;
        }

        // For "ab XLy Z" the first winning team is shown whole, even y who lost, with the local
        // player in front: LXy. In "A B C L E" all have won, and L takes the third spot from C. In
        // "A B C D l" the local player lost and gets none. "AB CL" leaves a spot empty, as two
        // teams are not mixed.
        var lineUp = WinnerLineUp.For(result, isBlitz, 3);

        Assert.Equal(expected, string.Concat(lineUp.Select(player => player.Name)));
    }
}
