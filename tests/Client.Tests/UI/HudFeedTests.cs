using System.Numerics;
using System.Reactive.Linq;
using Engine.Entities;
using Engine.Netcode;
using Engine.Rendering;
using Engine.Scenes;
using Engine.Transforms;
using Engine.UI;
using Pexa.Client.Character;
using Pexa.Client.Flow;
using Pexa.Client.Network;
using Pexa.Client.UI.BattleUI;
using Pexa.Common.Character;
using Pexa.Common.Character.DeathInfo;
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.Character.Skins;
using Pexa.Common.Character.TargetSelection.Components;
using Pexa.Common.GameFlow;
using Pexa.Common.Items;
using Pexa.Common.LevelManagement;
using Pexa.Common.LocoStateMachine;
using Pexa.Common.Player;
using Pexa.Common.Requests;
using Pexa.Common.Score;
using Pexa.Common.Team;
using Pexa.Common.Triggers;
using Pexa.Generated;

namespace Pexa.Tests;

[Collection(nameof(ShownMatch))]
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
        var announced = new List<Skin>();
        game.Find<IAssetPreloaderEventReceiver>().PlayerJoined += (skin, _) => announced.Add(skin);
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
        Assert.Equal(12, announced.Count);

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
        game.Run(6);
        Assert.Equal(0, multiplier);
        game.World.Singleton<GameFlowData>().CurrentState = GameFlowState.GameIsOver;
        game.Run(6);
        Assert.Equal(0, multiplier);
        game.Match.Dispose();
        Assert.Equal([GameFlowState.Play, GameFlowState.RoundIsOver, GameFlowState.GameIsOver], states[^3..]);
        Assert.Equal(1, flow.LastWonRound);
    }

    [Fact]
    public void Names_stay_over_their_heroes_when_these_are_made_anew_at_the_start_of_play()
    {
        using var game = new ShownMatch("first-steps");
        game.Until(() => game.Match.State == GameFlowState.Ready);
        var first = game.Hero;
        game.Until(() => game.Hero != first);

        foreach (var bot in game.Bots)
        {
            var plate = game.Find<NickNameViewProvider>().GetViewForPlayer(game.World.Get<Identity>(bot).ID);
            var hero = game.World.Get<LocalTransform>(game.HeroOf(bot));
            Assert.True(Vector3.Distance(hero.Position + plate.Offset, plate.Object.World.Position) < 0.1f);
        }
    }

    [Fact]
    public void A_name_before_the_hero_whom_the_camera_follows_fades()
    {
        using var game = new ShownMatch("first-steps");
        game.Until(() => game.Match.State == GameFlowState.Ready);
        game.Run(10);
        var bot = game.World.Get<Identity>(game.Bots[0]).ID;
        var plate = game.Find<NickNameViewProvider>().GetViewForPlayer(bot);
        var place = plate.Object.World.Position;
        var camera = new Camera { Position = place - Vector3.UnitZ * 5, Subject = place + Vector3.UnitZ * 5 };
        plate.LookThrough(camera);

        game.Run(20);
        Assert.Equal(0, plate.Fade.Alpha);
        camera.Subject = place + Vector3.UnitX * 2;
        game.Run(20);
        Assert.Equal(1, plate.Fade.Alpha);
    }

    [Fact]
    public void Watchers_never_read_their_own_name()
    {
        using var game = new ShownMatch("first-steps");
        var read = new HashSet<string>();
        game.Until(() => game.Match.State == GameFlowState.Ready);
        game.Run(10);
        game.World.Get<DroppedTag>(game.Player).SetDropped(true, 1);
        game.Until(() =>
        {
            read.Add(game.Find<IGameScoreUIEventReceiver>().GameScore.WatchedName.Text);
            return game.Match.State == GameFlowState.Play;
        });

        Assert.DoesNotContain(game.World.Get<Name>(game.Player).Value.Text, read);
        Assert.Contains(game.World.Get<Name>(game.Bots[0]).Value.Text, read);
    }

    [Fact]
    public void The_preloader_waits_a_moment_for_heroes_without_a_body()
    {
        using var game = new ShownMatch("cushion-court");
        var preloader = game.Find<IPreloaderEventReceiver>();
        var late = game.World.Create(new ActualSkinData { LoadingStatus = SkinGradeLoadedStatus.GradeLoading });

        game.Until(() => game.World.Singleton<ClientFlowState>().State == State.Game);
        game.Run(30);
        Assert.Equal(CorePreloaderState.BasicPreloader, preloader.PreloaderState.Value);

        game.World.Get<ActualSkinData>(late).LoadingStatus = SkinGradeLoadedStatus.GradeLoaded;
        game.Run(5);
        Assert.Equal(CorePreloaderState.None, preloader.PreloaderState.Value);
    }

    [Fact]
    public void The_final_is_announced_before_it_is_played()
    {
        using var game = new ShownMatch("Coin Cup");
        var preloader = game.Find<IPreloaderEventReceiver>();
        var announced = new List<(bool IsLast, Hash128 Map)>();
        preloader
            .PreloaderState.Where(state => state == CorePreloaderState.LevelSelectPreloader)
            .Subscribe(_ => announced.Add((preloader.LastStage, preloader.GetLevelSelectSelectedMap())));
        var played = new List<Hash128>();
        foreach (var round in (int[])[1, 2])
        {
            game.Until(() => game.Match.Flow is { CurrentState: GameFlowState.Ready } flow && flow.Round == round);
            played.Add(game.World.Singleton<LoadLevelSystemData>().LoadedSceneHash);
            game.UntilPlay();
            game.SetScore(game.Player, 500);
            foreach (var (index, bot) in game.Bots.Index())
                game.SetScore(bot, 100 + index);
            game.LeaveSeconds(0.1f);
        }

        Assert.Equal([(false, played[0]), (true, played[1])], announced);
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
        game.World.Get<HitReactionComponent>(game.Hero).ActualSource = game.World.Create(
            new SpecialObject { DeathInfoIndex = 7 }
        );
        game.Until(() => death.State.Value != PlayerDeathState.Alive, 10);

        Assert.Equal(expected, death.State.Value);
        if (expected == PlayerDeathState.KilledByPlayer)
            Assert.Equal(
                (game.World.Get<Name>(bot).Value, -1, 7),
                (death.KillerName.Value, death.KillerPickup.PickupId, death.KillerObjectIndex)
            );
        else
            Assert.Equal(
                "deaths/fall",
                EnvironmentDeathCardTable.Read(ShownMatch.Folder).CardAt(death.KillerObjectIndex).IconPath
            );
        game.Until(() => death.State.Value == PlayerDeathState.Alive, 300);
    }

    [Fact]
    public void A_toy_in_the_hand_is_told_with_its_icon_and_marks_its_target()
    {
        using var game = new ShownMatch("training");
        var world = game.World;
        var item = default(ItemModel);
        var icon = game.Find<TargetMark>().Object.Get<Image>()!;
        game.Find<IEquippedItemInfoEventReceiver>().CurrentItem += told => item = told;
        game.UntilPlay();
        ShownMatch.Content.Enums.TryGetValue(typeof(ItemType), "Fish", out var fish);

        world.Set(game.Hero, new ItemHandCharacter { Type = new ItemType(fish), EquipTick = game.Now });
        world.Set(game.Hero, new ItemConsumableData { Charges = 5 });
        game.Run(UiSystemHelper.ITEM_INFO_UPDATE_FREQUENCY);
        Assert.Equal((5, 12, false), (item.Charges, item.MaxCharges, item.ProgressFromTimer));
        Assert.True(UserInterface.Of(game.Picture).Sprites.Exists(item.VisualData.ItemIconPath.Text));
        Assert.False(icon.Enabled);

        var marks = world.Singleton<TargetSelectionMarkSettings>().MarkStates;
        Aim(marks[0], 1);
        Assert.Equal((true, marks[0].Color), (icon.Enabled, icon.Color));
        Aim(marks[1], 3);
        Assert.InRange(icon.Rect.Rotation.Z, marks[1].ZRotation + 1, marks[0].ZRotation - 1);
        Aim(marks[1], 30);
        Assert.Equal(marks[1].ZRotation, icon.Rect.Rotation.Z, 0.01);

        // This happens when somebody takes another toy in a networked match.
        world.Singleton<TargetSelectionMarkData>().Reset();
        Aim(marks[0], 1);
        Assert.Equal((true, marks[0].Color), (icon.Enabled, icon.Color));

        void Aim(TargetSelectionMarkState mark, int frames)
        {
            world.Set(game.Hero, new SelectedTarget { Entity = game.Player, MarkType = mark.MarkType });
            for (var i = 0; i < frames; i++)
                world.System<TargetSelectionMarkSystem>().UpdateNow();
        }
    }

    [Fact]
    public void The_marked_target_is_outlined_and_the_own_pointer_stays()
    {
        using var game = new ShownMatch("toybox");
        game.UntilPlay();
        var rival = game.HeroOf(game.Bots[0]);
        var body = game.World.Get<ActualSkinData>(rival).GradeEntity;
        var plate = game.Find<NickNameViewProvider>().GetViewForPlayer(game.World.Get<Identity>(game.Player).ID);
        var mark = game.World.Singleton<TargetSelectionMarkSettings>().MarkStates[0];

        Aim(new SelectedTarget { Entity = rival, MarkType = mark.MarkType });
        Assert.Equal<Vector4>(mark.Color, game.World.Get<OutlineColorMaterialProperty>(body).Value);
        Assert.Equal(1, plate.Fade.Alpha);

        Aim(default);
        Assert.Equal<Vector4>(SkinContent.Contour, game.World.Get<OutlineColorMaterialProperty>(body).Value);

        void Aim(SelectedTarget target)
        {
            game.World.Set(game.Hero, target);
            game.World.System<TargetSelectionMarkSystem>().UpdateNow();
            game.World.System<SetOutlineSystem>().UpdateNow();
            game.World.System<NickNameUiSystem>().UpdateNow();
        }
    }

    [Fact]
    public void A_timer_of_the_hero_is_told_as_a_share_and_is_full_at_rest()
    {
        using var game = new ShownMatch("training");
        var dizzy = new TimerRefSo { Name = "Dizzy" };
        var share = 0f;
        game.Find<IPlayerTimersEventReceiver>().ObserveTimer(dizzy).Subscribe(told => share = told);
        game.UntilPlay();
        Assert.True(
            game.World.Get<LocoStateMachineComponent>(game.Hero).TryGetTimerSlotIndex(dizzy.GetHash(), out var slot)
        );

        game.World.Buffer<TimerSlot>(game.Hero)[slot] = new TimerSlot { StartTime = game.Now, Duration = 60 };
        game.Run(15);
        Assert.Equal(0.25, share, 0.02);

        game.World.Buffer<TimerSlot>(game.Hero)[slot].Reset();
        game.Run();
        Assert.Equal(1, share);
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
