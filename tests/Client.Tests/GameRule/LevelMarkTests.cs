/*
 * Plays matches in a ShownMatch and checks the marks that show up in its world: the leader's
 * crown, a coin's view, the barrier, the lamps of checkpoints and several effects. Each test
 * builds its own game, runs it up to play or some other condition, writes a score or component
 * directly, runs frames and then reads the entities that result. Effects counts by preset name,
 * and sees only what is alive at that moment.
 */
using Engine.Audio;
using Engine.Entities;
using Engine.Rendering;
using Pexa.Client.GameRule.ScoreLeaderIndication;
using Pexa.Common.Base;
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.GameFlow.PrepareGameBarrier;
using Pexa.Common.Gameplay.Collectables;
using Pexa.Common.GameRule.Race;
using Pexa.Common.ImpactEffects;
using Pexa.Common.KillEffect.Components;

namespace Pexa.Tests;

[Collection(nameof(ShownMatch))]
public sealed class LevelMarkTests
{
    static int Effects(ShownMatch game, string name)
    {
        var count = 0;
        foreach (var row in game.World.Query<ImpactEffect>())
            if (row.Get<ImpactEffect>().Request.EffectPresetId == Hash128.Of(name))
                count++;
        return count;
    }

    [Fact]
    public void The_crown_only_moves_on_to_who_is_really_ahead()
    {
        using var game = new ShownMatch("coin-garden");
        game.UntilPlay();
        var rival = game.Bots[0];
        var crown = game.World.SingletonEntity<ScoreLeaderIndicator>();

        // The rows share one game, so each starts from the leader of the row before. That decides
        // the ties: at 500 to 500 the crown stays with the player, who led by 500 to 400, and at
        // 600 to 600 with the rival, who had overtaken. At 0 to 0 nobody leads and the crown's
        // mesh is off.
        foreach (
            var (own, other, leader) in new[]
            {
                (0, 0, Entity.Null),
                (500, 400, game.Player),
                (500, 500, game.Player),
                (500, 600, rival),
                (600, 600, rival),
            }
        )
        {
            game.SetScore(game.Player, own);
            game.SetScore(rival, other);
            game.Run();
            var hero = leader.IsNull ? Entity.Null : game.HeroOf(leader);
            Assert.Equal(hero, game.World.Get<ScoreLeaderIndicator>(crown).Character);
            Assert.Equal(!leader.IsNull, game.World.IsEnabled<RenderMesh>(crown));
        }
    }

    [Fact]
    public void A_coin_that_is_switched_off_is_no_longer_seen()
    {
        using var game = new ShownMatch("coin-garden");
        game.UntilPlay();
        game.Run(5);
        var coin = game.World.Query<CollectablesDispenserViewData>().First;
        // Fetched before the coin is switched off, as the view is an entity of its own that must
        // vanish.
        var view = game.World.Get<CollectablesDispenserViewData>(coin).Entity;
        Assert.True(game.World.Exists(view));

        game.World.SetActive(coin, false);
        game.Run(5);

        Assert.False(game.World.Exists(view));
    }

    [Fact]
    public void The_barrier_crumbles_and_a_passed_gate_lights_up_with_one_effect()
    {
        using var game = new ShownMatch("candy-volcano");
        var world = game.World;
        // Stops while the wall is about half dissolved, since the sound is checked during the
        // crumbling and not after it.
        game.Until(() => world.TrySingleton(out BarrierDissolveLerpValue wall) && wall.Value is > 0.3f and < 0.7f);
        Assert.True(
            world
                .Get<ReleaseObjectComponent>(world.SingletonEntity<PrepareGameBarrierState>())
                .SceneObjectRef!.Get<SoundEmitter>()!
                .IsPlaying
        );
        game.UntilPlay();

        world.Set(game.Hero, new RaceCheckpointReachComponent { IsReached = true, Checkpoint = 2 });
        game.Run(10);
        Assert.Equal(1, Effects(game, "Checkpoint"));
        game.Run(60);

        var order = world.Singleton<RaceCheckpointParent>().Data.EntityToIndex;
        foreach (var row in world.Query<RaceCheckpoint>())
        {
            // The lamp is the last entity linked to the gate. With Checkpoint = 2 the gates of
            // index 0 and 1 must be fully lit, and those from index 2 on stay at 0.
            var lamp = row.Buffer<LinkedEntity>()[^1].Value;
            Assert.Equal(
                order[row.Get<RaceCheckpoint>().Name] < 2 ? 1 : 0,
                world.Get<CheckpointColorLerpValue>(lamp).Value
            );
        }
    }

    [Fact]
    public void Everybody_sees_a_kill_as_it_concerns_them_and_the_killer_is_paid_once()
    {
        using var game = new ShownMatch("toybox");
        var world = game.World;
        game.UntilPlay();
        var bots = game.Bots.Select(game.HeroOf).ToArray();
        // The local hero is in turn the victim, a bystander and the killer, and an income is
        // expected just in the last row.
        foreach (
            var (victim, killer, effect, income) in new[]
            {
                (game.Hero, bots[0], "KillOfMe", 0),
                (bots[1], bots[0], "Kill", 0),
                (bots[2], game.Hero, "KillByMe", 1),
            }
        )
        {
            world.Set(victim, new HitmarkHolder { Character = killer });
            world.Get<HasKillEffect>(victim).KillEffectEnableTick = game.Now;
            var shown = new HashSet<string>();
            var incomes = new HashSet<Entity>();
            // Sets collect over all 90 frames, because an effect may live for only some of them
            // and would otherwise count again in every frame it is alive.
            for (var frame = 0; frame < 90; frame++)
            {
                game.Run();
                foreach (var row in world.Query<ImpactEffect>())
                {
                    var request = row.Get<ImpactEffect>().Request;
                    if (request.EffectPresetId == Hash128.Of("KillIncome"))
                        incomes.Add(row.Entity);
                    if (request.Target == victim && request.EffectPresetId == Hash128.Of(effect))
                        shown.Add(effect);
                }
            }
            Assert.Equal([effect], shown);
            Assert.Equal(income, incomes.Count);
        }
    }

    [Fact]
    public void Taking_a_toy_and_passing_the_round_each_have_their_effect()
    {
        using var game = new ShownMatch("toybox");
        game.UntilPlay();
        game.Until(() => Effects(game, "Pickup") > 0);

        game.SetScore(game.Player, 100);
        game.Run(30);

        Assert.Equal(1, Effects(game, "Passed"));
    }
}
