using System.Numerics;
using Engine.Character;
using Engine.Entities;
using Engine.Maths;
using Engine.Netcode;
using Pexa.Common.Character;
using Pexa.Common.Combat;
using Pexa.Common.GameFlow;
using Pexa.Common.Input;
using Pexa.Common.LevelManagement;
using Pexa.Common.LevelManagement.Bounds;
using Pexa.Common.Player;
using Pexa.Common.Score;
using Pexa.Common.Spawn;
using Pexa.Common.Spawn.Components;

namespace Pexa.Tests;

public class FightTests
{
    /// <summary>Each case has the ticks of some taps after the first one, and the blows that follow from
    /// them.</summary>
    [Theory]
    [InlineData(new[] { 0, 24, 50 }, "Hit by Punch, Hit by Punch, Thrown by Kick")]
    [InlineData(new[] { 0, 4 }, "Hit by Punch")]
    [InlineData(new[] { 0, 24, 28 }, "Hit by Punch, Hit by Punch")]
    public void A_combo_goes_on_with_taps_on_time_and_only_then(int[] taps, string blows)
    {
        using var arena = new Arena();
        var attacker = arena.Add(0, -1.5f, 0);
        var victim = arena.Add(0.3f, 1, 180);
        var seen = new List<string>();
        for (var tick = 0; tick < 90; tick++)
        {
            attacker.Play(taps.Contains(tick) ? Buttons.Tap : 0);
            arena.Tick();
            if (victim.WasHit)
                seen.Add(victim.Blow);
        }
        Assert.Equal(blows, string.Join(", ", seen));
    }

    [Fact]
    public void With_any_item_in_hand_there_is_an_attack_for_every_trick()
    {
        using var arena = new Arena();
        var tricks = arena
            .World.Singleton<TrickSeriesTableSingletonStorage>()
            .TrickSeriesSettingsBlob.Map.Keys.ToLookup(key => key.ItemType, key => key.TrickSeriesType);
        Assert.All(tricks, item => Assert.Equal(tricks[default].Count(), item.Count()));
    }

    [Fact]
    public void Two_punches_a_moment_apart_bounce_off_each_other()
    {
        using var arena = new Arena();
        var one = arena.Add(0, -1.5f, 0);
        var two = arena.Add(0.1f, 1.5f, 180);
        for (var tick = 0; tick < 20; tick++)
        {
            one.Play(tick == 0 ? Buttons.Tap : 0);
            two.Play(tick == 1 ? Buttons.Tap : 0);
            arena.Tick();
        }
        Assert.Equal(("Recoil", "Recoil", "Clash", "Clash"), (one.Reaction, two.Reaction, one.State, two.State));
    }

    [Fact]
    public void Every_blow_of_a_combo_stops_both_for_a_moment()
    {
        using var arena = new Arena();
        var attacker = arena.Add(0, -1.5f, 0);
        var victim = arena.Add(0.3f, 1, 180);
        var (blows, stops) = (0, new int[3]);
        for (var tick = 0; tick < 90; tick++)
        {
            attacker.Play(tick is 0 or 24 or 50 ? Buttons.Tap : 0);
            var before = (attacker.Position, victim.Position);
            arena.Tick();
            if (victim.WasHit)
                blows++;
            else if (blows > 0 && victim.State != "Idle" && before == (attacker.Position, victim.Position))
                stops[blows - 1]++;
        }
        Assert.Equal(3, blows);
        Assert.All(stops, ticks => Assert.InRange(ticks, 2, 9));
    }

    [Fact]
    public void A_slam_on_its_way_down_is_not_stopped_by_a_punch()
    {
        using var arena = new Arena();
        var slammer = arena.Add(0, -1, 0);
        var puncher = arena.Add(0.1f, 1, 180);
        slammer.Hold("Mallet");
        var wasPunched = false;
        for (var tick = 0; tick < 50; tick++)
        {
            slammer.Play(tick == 0 ? Buttons.Tap : 0);
            puncher.Play(tick == 19 ? Buttons.Tap : 0);
            arena.Tick();
            wasPunched |= slammer.WasHit;
        }
        Assert.Equal((true, "Attack", "Dying by Slam"), (wasPunched, slammer.State, puncher.Blow));
    }

    [Fact]
    public void A_hand_that_takes_a_toy_in_the_middle_of_a_blow_finishes_the_blow()
    {
        using var arena = new Arena();
        var attacker = arena.Add(0, -1.5f, 0);
        var victim = arena.Add(0.3f, 1, 180);
        for (var tick = 0; tick < 20; tick++)
        {
            if (tick == 5)
                attacker.Hold("Mallet");
            attacker.Play(tick == 0 ? Buttons.Tap : 0);
            arena.Tick();
        }
        Assert.Equal("Hit by Punch", victim.Blow);
    }

    [Fact]
    public void Who_kicks_somebody_off_the_edge_earns_that_fall_and_no_later_one()
    {
        using var arena = new Arena(length: 8);
        arena.World.Create(new LevelMapLoaded());
        arena.World.Create(new GameFlowData { CurrentState = GameFlowState.Play });
        arena.World.Create(new RespawnSettings { RespawnMode = RespawnMode.Unlimited, RespawnDelay = 0.5f });
        SpawnPoint[] points = [new() { Position = new Vector3(0, 0.02f, 2), Rotation = Quaternion.Identity }];
        arena.World.Create(
            new RespawnSystemPreset
            {
                SettingsRef = new() { Sets = [new() { RespawnPoints = points }], AllPoints = points },
            }
        );
        arena.World.Add(
            arena.World.Create(new LevelBoundsBox { Min = new Vector3(-99, -8, -99), Max = new Vector3(99) }),
            new OutOfBoundsKill { KillBottom = true }
        );
        var attacker = arena.Add(0, -3.5f, 0);
        var victim = arena.Add(0.1f, 2.5f, 180);
        var (hit, tick) = (default(NetworkTick), 0);
        for (; tick < 300 && !arena.World.Get<Health>(victim.Entity).IsDead; tick++)
        {
            attacker.Play(Buttons.Sprint | (tick == 35 ? Buttons.Tap : 0), tick < 35 ? Vector2.UnitY : default);
            arena.Tick();
            if (!victim.WasHit)
                continue;
            hit = arena.Now;
            Assert.Equal("KnockedOut by SprintKick", victim.Blow);
        }
        Assert.InRange(arena.Now.TicksSince(hit), 60, 200);
        Assert.Equal((false, arena.World.Get<PlayerLink>(attacker.Entity).PlayerEntity), LastDeath());

        for (; tick < 600 && arena.World.Get<IsDead>(victim.Entity).DeathCounter < 2; tick++)
        {
            victim.Play(0, Vector2.UnitY);
            arena.Tick();
        }
        Assert.InRange(arena.Now.TicksSince(hit), 100, 350);
        Assert.Equal((true, Entity.Null), LastDeath());

        (bool IsSuicide, Entity Killer) LastDeath()
        {
            ScoreExtension.IsKill(
                arena.World,
                victim.Mark,
                arena.Now,
                arena.World.Singleton<KillScoreSettings>(),
                60,
                out var isSuicide,
                out var killer
            );
            return (isSuicide, killer);
        }
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(-1, 3)]
    public void A_kick_sends_its_victim_as_far_whether_it_stands_or_runs(float run, float at)
    {
        using var arena = new Arena(60);
        var attacker = arena.Add(0, -12, 0);
        var victim = arena.Add(0, at, 0);
        var fastest = 0f;
        for (var tick = 0; tick < 130 && victim.State != "Lying"; tick++)
        {
            var isNear = victim.Position.Z - attacker.Position.Z < 3.5f;
            attacker.Play(Buttons.Sprint | (isNear && tick % 2 == 0 ? Buttons.Tap : 0), Vector2.UnitY);
            victim.Play(0, new Vector2(0, run));
            arena.Tick();
            if (victim.State == "KnockedOut" && !victim.WasHit)
                fastest = MathF.Max(
                    fastest,
                    arena.World.Get<KinematicCharacterBody>(victim.Entity).RelativeVelocity.Horizontal().Length()
                );
        }
        Assert.InRange(fastest, 11, 14);
    }

    [Fact]
    public void The_same_input_gives_the_same_fight_every_time()
    {
        var first = Brawl();
        Assert.True(first.Count(line => line.Contains("by")) > 8, string.Join('\n', first));
        Assert.Equal(first, Brawl());

        static List<string> Brawl()
        {
            using var arena = new Arena();
            Arena.Fighter[] fighters = [arena.Add(-1, -2, 0), arena.Add(1, 2, 180)];
            var random = new XorShift(5);
            var log = new List<string>();
            for (var tick = 0; tick < 900; tick++)
            {
                for (var i = 0; i < 2; i++)
                {
                    var offset = fighters[1 - i].Position - fighters[i].Position;
                    var buttons = random.NextInt(9) switch
                    {
                        0 => Buttons.Tap,
                        1 when random.NextInt(9) == 0 => Buttons.Jump,
                        _ => Buttons.Empty,
                    };
                    fighters[i]
                        .Play(
                            buttons,
                            offset.Length() > 1.5f ? Vector2.Normalize(new Vector2(offset.X, offset.Z)) : default
                        );
                }
                arena.Tick();
                for (var i = 0; i < 2; i++)
                    if (fighters[i].WasHit)
                        log.Add($"{tick}: {i} {fighters[i].Blow}");
                if (tick % 100 == 0)
                    log.Add($"{tick}: {StateChecksum.Of(arena.World):x}");
            }
            return log;
        }
    }
}
