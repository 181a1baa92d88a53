using System.Numerics;
using Engine.Character;
using Engine.Entities;
using Engine.Maths;
using Engine.Netcode;
using Engine.Transforms;
using Pexa.Common.Character;
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.Character.TargetSelection.Components;
using Pexa.Common.Combat;
using Pexa.Common.Combat.FrameData;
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
    [InlineData(new[] { 0, 9, 40 }, "Hit by Punch, Hit by Punch, Thrown by Kick")]
    [InlineData(new[] { 0, 12, 40 }, "Hit by Punch, Hit by Punch, Thrown by Kick")]
    [InlineData(new[] { 0, 4, 28 }, "Hit by Punch, Hit by Punch, Thrown by Kick")]
    [InlineData(new[] { 0, 36, 72 }, "Hit by Punch, Hit by Punch, Hit by Punch")]
    public void A_combo_goes_on_with_taps_on_time_and_only_then(int[] taps, string blows)
    {
        using var arena = new Arena();
        // Away from the middle of the map, from which a dash that never began would measure.
        var attacker = arena.Add(0, -11.5f, 0);
        var victim = arena.Add(0.3f, -9, 180);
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

    [Theory]
    [InlineData(Buttons.Jump, 4, "Jump")]
    [InlineData(Buttons.Slide, 4, "Slide")]
    [InlineData(Buttons.Slide, 18, "Slide")]
    [InlineData(Buttons.Jump, 12, "Jump", Buttons.Sprint)]
    [InlineData(Buttons.Slide, 24, "Slide", Buttons.Sprint)]
    public void What_is_pressed_during_a_blow_follows_it_at_full_speed(
        Buttons button,
        int tick,
        string state,
        Buttons pace = 0
    )
    {
        using var arena = new Arena();
        var hero = arena.Add(0, 0, 0);
        for (var now = -20; now < 40 && hero.State != state; now++)
        {
            hero.Play(
                now == 0 ? pace | Buttons.Tap
                    : now == tick ? pace | button
                    : pace,
                Vector2.UnitY
            );
            arena.Tick();
        }
        Assert.Equal(state, hero.State);
        hero.Play(pace | button, Vector2.UnitY);
        arena.Tick();
        Assert.InRange(arena.World.Get<KinematicCharacterBody>(hero.Entity).RelativeVelocity.Z, 7, 11);
    }

    /// <summary>The last tap comes a moment before the last blow of the series is over, while the player runs on.</summary>
    [Theory]
    [InlineData(null, new[] { 5, 29, 55, 62 })]
    [InlineData(null, new[] { 5, 29, 55, 83 })]
    [InlineData("Fish", new[] { 5, 31, 55 })]
    public void An_early_tap_after_the_last_blow_begins_anew(string? item, int[] taps)
    {
        using var arena = new Arena();
        var hero = arena.Add(0, -10, 0);
        if (item != null)
            hero.Hold(item);
        var blows = new HashSet<NetworkTick>();
        for (var tick = 0; tick < 110; tick++)
        {
            hero.Play(taps.Contains(tick) ? Buttons.Tap : 0, tick > taps[^2] + 5 ? Vector2.UnitY : default);
            arena.Tick();
            var attack = arena.World.Get<FrameDataComponent>(hero.Entity);
            if (attack.FrameDataEnabled)
                blows.Add(attack.FrameDataBeginTime);
        }
        Assert.Equal(taps.Length, blows.Count);
    }

    /// <summary>The player runs or sprints, presses a button, and taps some ticks later.</summary>
    [Theory]
    [InlineData(Buttons.Sprint, Buttons.Tap, 12, 2)]
    [InlineData(Buttons.Sprint, Buttons.Tap, 30, 2)]
    [InlineData(Buttons.Sprint, Buttons.Tap, 38, 2)]
    [InlineData(Buttons.Sprint, Buttons.Slide, 5, 1)]
    [InlineData((Buttons)0, Buttons.Tap, 6, 2)]
    [InlineData((Buttons)0, Buttons.Tap, 10, 2)]
    public void A_tap_during_a_blow_or_a_slide_gives_a_blow(Buttons pace, Buttons first, int tapTick, int count)
    {
        using var arena = new Arena();
        var hero = arena.Add(0, -12, 0);
        var blows = new HashSet<NetworkTick>();
        for (var tick = -40; tick < 70; tick++)
        {
            hero.Play(
                pace
                    | (
                        tick == 0 ? first
                        : tick == tapTick ? Buttons.Tap
                        : 0
                    ),
                Vector2.UnitY
            );
            arena.Tick();
            var attack = arena.World.Get<FrameDataComponent>(hero.Entity);
            if (attack.FrameDataEnabled && arena.Now.TicksSince(attack.FrameDataBeginTime) > 5)
                blows.Add(attack.FrameDataBeginTime);
        }
        Assert.Equal(count, blows.Count);
    }

    /// <summary>The button goes down again while a great blow flies, and stays down until <paramref name="end"/>.</summary>
    [Theory]
    [InlineData(76)]
    [InlineData(150)]
    public void A_press_during_a_great_blow_gives_the_next(int end)
    {
        using var arena = new Arena();
        var hero = arena.Add(0, -10, 0);
        var blows = new HashSet<NetworkTick>();
        for (var tick = 0; tick < 200; tick++)
        {
            hero.Play(tick < 60 || tick > 72 && tick < end ? Buttons.Tap : 0);
            arena.Tick();
            var attack = arena.World.Get<FrameDataComponent>(hero.Entity);
            if (attack.FrameDataEnabled)
                blows.Add(attack.FrameDataBeginTime);
        }
        Assert.Equal(3, blows.Count);
    }

    [Theory]
    [InlineData(Buttons.Jump, "Jump")]
    [InlineData(Buttons.Slide, "Slide")]
    public void Who_winds_up_can_still_get_away(Buttons way, string state)
    {
        using var arena = new Arena();
        var hero = arena.Add(0, -10, 0);
        for (var tick = 0; tick < 40; tick++)
        {
            hero.Play(Buttons.Tap, Vector2.UnitY);
            arena.Tick();
        }
        Assert.Equal("WindUp", hero.State);

        hero.Play(Buttons.Tap | way, Vector2.UnitY);
        arena.Tick();
        arena.Tick();
        Assert.Equal(state, hero.State);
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

    [Theory]
    [InlineData(null, "Recoil")]
    [InlineData("Fish", "Deflect")]
    public void Two_blows_a_moment_apart_bounce_off_each_other(string? item, string reaction)
    {
        using var arena = new Arena();
        Arena.Fighter[] fighters = [arena.Add(0, -1.5f, 0), arena.Add(0.1f, 1.5f, 180)];
        if (item != null)
            Array.ForEach(fighters, fighter => fighter.Hold(item));
        for (var tick = 0; tick < 22; tick++)
        {
            for (var i = 0; i < 2; i++)
                fighters[i].Play(tick == i ? Buttons.Tap : 0);
            arena.Tick();
        }
        Assert.All(fighters, fighter => Assert.Equal((reaction, "Clash"), (fighter.Reaction, fighter.State)));
    }

    [Theory]
    [InlineData(null, 11)]
    [InlineData(null, 13)]
    [InlineData("Fish", 13)]
    public void Two_who_hammer_at_each_other_come_to_a_decision(string? item, int ticksBetweenTaps)
    {
        using var arena = new Arena();
        Arena.Fighter[] fighters = [arena.Add(0, -1.5f, 0), arena.Add(0.1f, 1.5f, 180)];
        if (item != null)
            Array.ForEach(fighters, fighter => fighter.Hold(item));
        var states = new HashSet<string>();
        for (var tick = 0; tick < 300; tick++)
        {
            var ahead = Vector2.UnitY * MathF.Sign(fighters[1].Position.Z - fighters[0].Position.Z);
            fighters[0].Play(tick % 10 < 4 ? Buttons.Tap : 0, ahead);
            fighters[1].Play(tick % ticksBetweenTaps < 4 ? Buttons.Tap : 0, -ahead);
            arena.Tick();
            states.UnionWith(fighters.Select(fighter => fighter.State));
        }
        Assert.Contains("Thrown", states);
    }

    /// <summary>One tap every 0.4 to 0.8 seconds, by an attacker who runs after the victim.</summary>
    [Theory]
    [InlineData(24, true)]
    [InlineData(27, true)]
    [InlineData(30, false)]
    [InlineData(42, false)]
    [InlineData(50, false)]
    public void Who_runs_is_thrown_by_calm_blows_or_gets_away(int ticksBetweenTaps, bool isThrown)
    {
        using var arena = new Arena(200);
        var attacker = arena.Add(0, -1.5f, 0);
        var victim = arena.Add(0.1f, 0.5f, 180);
        var blows = 0;
        for (var tick = 0; tick < 400 && victim.State != "Thrown"; tick++)
        {
            attacker.Play(tick % ticksBetweenTaps == 0 ? Buttons.Tap : 0, Vector2.UnitY);
            victim.Play(0, blows > 0 ? Vector2.UnitY : default);
            arena.Tick();
            if (victim.WasHit)
                blows++;
        }
        Assert.InRange(blows, 1, 5);
        Assert.Equal(isThrown, victim.State == "Thrown");
    }

    /// <summary>The attacker hammers. The victim presses a button so many ticks after the first hit, and runs away.</summary>
    [Theory]
    [InlineData(Buttons.Slide, 8, false)]
    [InlineData(Buttons.Slide, 18, false)]
    [InlineData(Buttons.Slide, 8, false, 0)]
    [InlineData(0, 8, true)]
    public void Who_slides_away_in_time_escapes_the_last_blow_of_a_combo(
        Buttons button,
        int ticks,
        bool isThrown,
        int stick = 1
    )
    {
        using var arena = new Arena(60);
        var attacker = arena.Add(0, -25, 0);
        var victim = arena.Add(0, -22.8f, stick == 0 ? 180 : 0);
        int? firstHit = null;
        var states = new HashSet<string>();
        for (var tick = 0; tick < 75; tick++)
        {
            attacker.Play(tick % 11 < 4 ? Buttons.Tap : 0, Vector2.UnitY);
            var since = tick - firstHit;
            victim.Play(
                since >= ticks && since < ticks + 15 ? button : 0,
                since >= ticks ? stick * Vector2.UnitY : default
            );
            arena.Tick();
            if (victim.WasHit)
                firstHit ??= tick;
            states.Add(victim.State);
        }
        Assert.Contains("Hit", states);
        Assert.Equal(isThrown, states.Contains("Thrown"));
    }

    /// <summary>The attacker goes on tapping all the while.</summary>
    [Theory]
    [InlineData("Launch", "Thrown, Tumble")]
    [InlineData("Launch", "Thrown, Splat, Peel", 2.5f)]
    [InlineData("MegaKnock", "KnockedOut, Splat, Peel", 2.5f)]
    [InlineData("MegaKnock", "KnockedOut, Reel, Lying, GettingUp")]
    public void Who_was_thrown_can_act_before_the_next_blow(string reaction, string way, float wall = 12)
    {
        using var arena = new Arena();
        arena.Build($$"""{ "box": [10, 6, 1], "at": [0, 0, {{wall}}] }""");
        var attacker = arena.Add(0, -1, 0);
        var victim = arena.Add(0.1f, 0, 180);
        arena.Hit(victim, reaction, "Kick");
        arena.World.Get<HitReactionComponent>(victim.Entity).HitDirection = Vector3.UnitZ;
        arena.Tick();
        arena.Tick();
        var (states, ticksFree) = (new List<string>(), 0);
        for (var tick = 0; tick < 300 && !victim.WasHit; tick++)
        {
            var toVictim = victim.Position - attacker.Position;
            attacker.Play(tick % 8 == 0 ? Buttons.Tap : 0, Vector2.Normalize(new Vector2(toVictim.X, toVictim.Z)));
            arena.Tick();
            if (victim.State is "Recover" or "Idle" or "Hit")
                ticksFree++;
            else if (!states.Contains(victim.State))
                states.Add(victim.State);
        }
        Assert.Equal(way, string.Join(", ", states));
        Assert.InRange(ticksFree, 18, 90);
    }

    [Fact]
    public void Nobody_creeps_over_an_edge_while_winding_up()
    {
        using var arena = new Arena();
        var hero = arena.Add(0, 13.5f, 0);
        for (var tick = 0; tick < 90; tick++)
        {
            hero.Play(Buttons.Tap, tick > 20 ? Vector2.UnitY : default);
            arena.Tick();
        }
        Assert.Equal("WoundUp", hero.State);
    }

    /// <summary>A hero lets go of a great blow and pushes the stick, ahead or, from a third of a second before, backwards. A
    /// rival stands so many metres away, and so many degrees aside of where it points.</summary>
    [Theory]
    [InlineData(1.2f, 0, true)]
    [InlineData(2.5f, 25, true)]
    [InlineData(3.8f, 25, true)]
    [InlineData(2.5f, 50, false)]
    [InlineData(2.5f, 10, true, -1)]
    public void A_great_blow_meets_whom_the_stick_points_at(float metres, float degrees, bool hits, int way = 1)
    {
        using var arena = new Arena();
        var (sin, cos) = MathF.SinCos(degrees * MathF.PI / 180);
        cos *= way;
        var hero = arena.Add(0, 0, 0);
        var rival = arena.Add(sin * metres, cos * metres, 180);
        var isMet = false;
        for (var tick = 0; tick < 110; tick++)
        {
            hero.Play(tick < 70 ? Buttons.Tap : 0, tick < (way < 0 ? 50 : 70) ? default : new Vector2(0, way));
            arena.Tick();
            isMet |= rival.WasHit && rival.Blow == "KnockedOut by HeavySwing";
        }
        Assert.Equal(hits, isMet);
    }

    /// <summary>A kick throws a hero towards an edge, so many metres away. They pull the stick back a third of a second
    /// later, or not at all.</summary>
    [Theory]
    [InlineData(3.5f, true, false)]
    [InlineData(3.5f, false, true)]
    [InlineData(1, true, true)]
    public void Who_is_thrown_towards_an_edge_can_steer_back_unless_it_is_near(float metres, bool steers, bool falls)
    {
        using var arena = new Arena(20);
        var hero = arena.Add(0, 10 - metres, 180);
        arena.Hit(hero, "Launch", "Kick");
        arena.World.Get<HitReactionComponent>(hero.Entity).HitDirection = Vector3.UnitZ;
        for (var tick = 0; tick < 120; tick++)
        {
            hero.Play(0, steers && tick >= 20 && hero.Position.Z > 9 ? -Vector2.UnitY : default);
            arena.Tick();
        }
        Assert.Equal(falls, hero.Position.Y < -3);
    }

    /// <summary>The player runs at one rival, while another is nearer, at an angle to that. The stick may move so many ticks
    /// after the tap.</summary>
    [Theory]
    [InlineData(50, 1.3f, -5)]
    [InlineData(50, 0.8f, -5)]
    [InlineData(110, 1.3f, -5)]
    [InlineData(180, 1.3f, -5)]
    [InlineData(180, 1.3f, 0)]
    [InlineData(110, 1.3f, 4)]
    public void A_blow_meets_the_rival_whom_the_stick_means(float angle, float distance, int stickTick)
    {
        using var arena = new Arena();
        var nearer = Rotations.AboutUp(angle).Forward() * distance;
        var attacker = arena.Add(0, 0, 180);
        var meant = arena.Add(0, 2.3f, 180);
        var other = arena.Add(nearer.X, nearer.Z, 0);
        for (var tick = 0; tick < 30 && !meant.WasHit; tick++)
        {
            attacker.Play(tick == 8 ? Buttons.Tap : 0, tick >= 8 + stickTick ? Vector2.UnitY : default);
            arena.Tick();
            Assert.False(other.WasHit);
        }
        Assert.True(meant.WasHit);
    }

    [Theory]
    [InlineData(1.3f)]
    [InlineData(1.8f)]
    public void A_blow_turns_to_nobody_behind_while_the_stick_points_ahead(float behind)
    {
        using var arena = new Arena();
        var attacker = arena.Add(0, 0, 0);
        arena.Add(0.5f, 3.7f, 180);
        arena.Add(0.3f, -behind, 0);
        for (var tick = 0; tick < 20; tick++)
        {
            attacker.Play(tick == 5 ? Buttons.Tap : 0, Vector2.UnitY);
            arena.Tick();
            Assert.InRange(arena.World.Get<LocalTransform>(attacker.Entity).Forward.Z, 0.8f, 1);
        }
    }

    /// <summary>Now one rival is a little nearer, now the other. The player stands, or winds up a great blow.</summary>
    [Theory]
    [InlineData((Buttons)0, 1.8f)]
    [InlineData(Buttons.Tap, 4.5f)]
    public void The_mark_stays_where_it_is_while_rivals_jostle(Buttons held, float distance)
    {
        using var arena = new Arena();
        var hero = arena.Add(0, 0, 0);
        Arena.Fighter[] rivals = [arena.Add(-0.7f, distance, 180), arena.Add(0.7f, distance, 180)];
        HashSet<Entity> marked = [];
        for (var tick = 0; tick < 100; tick++)
        {
            for (var i = 0; i < 2; i++)
                arena.World.Get<LocalTransform>(rivals[i].Entity).Position.Z =
                    distance * (tick / 10 % 2 == i ? 1.07f : 0.93f);
            hero.Play(held);
            arena.Tick();
            if (tick > 5 && arena.World.Get<SelectedTarget>(hero.Entity) is { HasTarget: true } target)
                marked.Add(target.Entity);
        }
        Assert.Single(marked);
    }

    /// <summary>One of the two stands on a block of 1.1 m. A third hero is farther off, at the side.</summary>
    [Theory]
    [InlineData(-0.8f, 0.8f, 3, true)]
    [InlineData(-1.6f, 0.8f, -3, true)]
    [InlineData(-0.8f, 1.6f, 3, false)]
    public void A_blow_meets_the_rival_across_a_step_or_nobody_is_marked(float from, float to, int block, bool meets)
    {
        using var arena = new Arena();
        arena.Build($$"""{ "box": [20, 1.1, 6], "at": [0, 0, {{block}}] }""");
        var attacker = Add(0, from);
        var meant = Add(0.05f, to);
        Add(2.2f, from + 1.3f);
        var isMarked = false;
        for (var tick = 0; tick < 30 && !meant.WasHit; tick++)
        {
            attacker.Play(tick == 12 ? Buttons.Tap : 0, tick is > 9 and < 14 ? Vector2.UnitY : default);
            arena.Tick();
            isMarked |= tick > 5 && arena.World.Get<SelectedTarget>(attacker.Entity).HasTarget;
        }
        Assert.Equal(meets, meant.WasHit);
        Assert.True(meets || !isMarked);

        Arena.Fighter Add(float x, float z)
        {
            var hero = arena.Add(x, z, 0);
            arena.World.Get<LocalTransform>(hero.Entity).Position.Y += z * block > 0 ? 1.1f : 0;
            return hero;
        }
    }

    [Fact]
    public void A_blow_that_can_meet_nobody_goes_where_the_stick_points()
    {
        using var arena = new Arena();
        var attacker = arena.Add(0, 0, 0);
        arena.Add(3.2f, 3, 0);
        for (var tick = 0; tick < 20; tick++)
        {
            attacker.Play(tick == 4 ? Buttons.Tap : 0, Vector2.UnitY);
            arena.Tick();
        }
        Assert.InRange(arena.World.Get<LocalTransform>(attacker.Entity).Forward.X, -0.1f, 0.1f);
    }

    [Fact]
    public void No_blow_follows_a_rival_who_leaps_past_and_over_an_edge()
    {
        using var arena = new Arena(20);
        var hero = arena.Add(0, 9.5f, 180);
        var rival = arena.Add(0.1f, 7.2f, 0);
        for (var tick = 0; tick < 40; tick++)
        {
            hero.Play(tick == 5 ? Buttons.Tap : 0);
            if (tick == 7)
                arena.World.Get<LocalTransform>(rival.Entity).Position = new Vector3(0.3f, 1, 11.7f);
            arena.Tick();
        }
        Assert.InRange(hero.Position.Z, 9, 10);
    }

    /// <summary>The edge is at 10 m. The player jumps, and kicks at a rival who flies off ahead.</summary>
    [Theory]
    [InlineData(8.2f, 12, 0, 9, 10)]
    [InlineData(9.6f, 22, 1, 12.5f, 13.5f)] // after leaping off
    public void An_air_kick_follows_nobody_over_an_edge_that_is_still_ahead(
        float start,
        int tapTick,
        float stick,
        float from,
        float to
    )
    {
        using var arena = new Arena(20);
        var hero = arena.Add(0, start, 0);
        var rival = arena.Add(0, start + 4, 180);
        for (var tick = 0; tick < 50; tick++)
        {
            arena.World.Get<LocalTransform>(rival.Entity).Position = new Vector3(0, 1.4f, start + 4);
            hero.Play(
                tick == tapTick ? Buttons.Tap
                    : tick is > 2 and < 9 ? Buttons.Jump
                    : 0,
                new Vector2(0, stick)
            );
            arena.Tick();
        }
        Assert.InRange(hero.Position.Z, from, to);
    }

    /// <summary>The player runs at a rival and taps so many metres before them.</summary>
    [Theory]
    [InlineData(1.6f)]
    [InlineData(2.4f)]
    public void A_blow_ends_an_arm_away_from_whom_it_meets(float distance)
    {
        using var arena = new Arena();
        var attacker = arena.Add(0, -6, 0);
        var rival = arena.Add(0.1f, 0, 180);
        for (var tick = 0; tick < 90 && !rival.WasHit; tick++)
        {
            attacker.Play(attacker.Position.Z > -distance ? Buttons.Tap : 0, Vector2.UnitY);
            arena.Tick();
        }
        Assert.True(rival.WasHit);
        Assert.InRange(Vector3.Distance(attacker.Position, rival.Position), 0.9f, 1.4f);
    }

    /// <summary>A moment after the tap, the player runs back.</summary>
    [Theory]
    [InlineData(null, 22)]
    [InlineData("Fish", 34)]
    public void A_blow_that_can_meet_nobody_neither_carries_nor_holds(string? item, int ticks)
    {
        using var arena = new Arena();
        var hero = arena.Add(0, 0, 0);
        if (item != null)
            hero.Hold(item);
        var farthest = 0f;
        for (var tick = 0; tick < ticks; tick++)
        {
            hero.Play(tick == 4 ? Buttons.Tap : 0, tick > 14 ? -Vector2.UnitY : default);
            arena.Tick();
            farthest = MathF.Max(farthest, hero.Position.Z);
        }
        Assert.InRange(farthest, 0.2f, 0.9f);
        Assert.Equal("Run", hero.State);
    }

    [Fact]
    public void Who_runs_and_punches_the_air_keeps_running()
    {
        using var arena = new Arena();
        var hero = arena.Add(0, -13, 0);
        for (var tick = -30; tick < 40; tick++)
        {
            hero.Play(tick == 0 ? Buttons.Tap : 0, Vector2.UnitY);
            arena.Tick();
            Assert.Equal(tick is >= 0 and < 15, hero.State == "Attack");
            if (tick >= 0)
                Assert.InRange(arena.World.Get<KinematicCharacterBody>(hero.Entity).RelativeVelocity.Z, 7, 9);
        }
    }

    [Theory]
    [InlineData(0.8f)]
    [InlineData(0.5f)]
    [InlineData(0.3f)]
    public void A_blow_meets_a_rival_who_runs_past(float distance)
    {
        using var arena = new Arena();
        var attacker = arena.Add(0, 0, 0);
        var rival = arena.Add(0.6f, 3, 180);
        var isPressed = false;
        for (var tick = 0; tick < 60 && !rival.WasHit; tick++)
        {
            var isNear = arena.World.Get<LocalTransform>(rival.Entity).Position.Z < distance;
            attacker.Play(isNear && !isPressed ? Buttons.Tap : 0);
            isPressed |= isNear;
            rival.Play(0, -Vector2.UnitY);
            arena.Tick();
        }
        Assert.True(rival.WasHit);
    }

    [Theory]
    [InlineData(1, true)]
    [InlineData(2.4f, true)]
    [InlineData(4.2f, false)]
    public void Whom_a_blow_can_reach_is_marked(float distance, bool canReach)
    {
        using var arena = new Arena();
        var attacker = arena.Add(0, 0, 0);
        var victim = arena.Add(0.1f, distance, 180);
        for (var tick = 0; tick < 30 && !victim.WasHit; tick++)
        {
            attacker.Play(tick == 8 ? Buttons.Tap : 0);
            arena.Tick();
            if (tick == 7)
                Assert.Equal(
                    canReach,
                    arena.World.Get<SelectedTarget>(attacker.Entity).MarkType != Generated.MarkType.None
                );
        }
        Assert.Equal(canReach, victim.WasHit);
    }

    /// <summary>Both run ahead, the rival so many metres in front.</summary>
    [Theory]
    [InlineData(null, 2.45f)]
    [InlineData("Fish", 2.3f)]
    public void A_blow_meets_a_marked_rival_who_runs_away(string? item, float distance)
    {
        using var arena = new Arena(60);
        var hero = arena.Add(0, -25, 0);
        var rival = arena.Add(0.1f, distance - 25, 0);
        if (item != null)
            hero.Hold(item);
        for (var tick = 0; tick < 60 && !rival.WasHit; tick++)
        {
            if (tick == 30)
                Assert.NotEqual(Generated.MarkType.None, arena.World.Get<SelectedTarget>(hero.Entity).MarkType);
            hero.Play(tick == 30 ? Buttons.Tap : 0, Vector2.UnitY);
            rival.Play(0, Vector2.UnitY);
            arena.Tick();
        }
        Assert.True(rival.WasHit);
    }

    [Fact]
    public void A_tap_strikes_also_after_a_press_that_a_hit_cut_short()
    {
        using var arena = new Arena();
        var attacker = arena.Add(0, 0, 0);
        var rival = arena.Add(0.1f, 1.3f, 180);
        var wasHit = false;
        for (var tick = 0; tick < 90 && !rival.WasHit; tick++)
        {
            attacker.Play(tick is (> 4 and < 25) or (> 49 and < 55) ? Buttons.Tap : 0);
            rival.Play(tick == 2 ? Buttons.Tap : 0);
            arena.Tick();
            wasHit |= attacker.WasHit;
        }
        Assert.Equal((true, "Hit by Punch"), (wasHit, rival.Blow));
    }

    /// <summary>A stronger blow in the same tick cancels the reaction to a hit when that has already begun.</summary>
    [Theory]
    [InlineData("Hit", 30)]
    [InlineData("Thrown", 90)]
    public void A_cancelled_hit_holds_nobody(string state, int ticks)
    {
        using var arena = new Arena(60);
        var attacker = arena.Add(0, -6, 0);
        var victim = arena.Add(0.1f, 0, 180);
        for (var tick = 0; tick < 100 && victim.State != state; tick++)
        {
            var isNear = victim.Position.Z - attacker.Position.Z < (state == "Hit" ? 1.5f : 3.5f);
            attacker.Play(
                (state == "Hit" ? 0 : Buttons.Sprint) | (isNear && tick % 8 == 0 ? Buttons.Tap : 0),
                isNear && state == "Hit" ? default : Vector2.UnitY
            );
            arena.Tick();
        }
        Assert.Equal(state, victim.State);

        arena.World.Get<LocalTransform>(attacker.Entity).Position.X += 10;
        attacker.Play(0);
        for (var tick = 0; tick < ticks; tick++)
        {
            if (tick == 2)
                arena.World.Get<HitReactionComponent>(victim.Entity).Reset();
            arena.Tick();
        }
        Assert.NotEqual(state, victim.State);
    }

    /// <summary>The first attacker winds up a great blow, and goes on with kicks out of a sprint. The blow of a second one
    /// meets whom it can.</summary>
    [Fact]
    public void Who_was_knocked_out_gets_up_again_whatever_others_do()
    {
        using var arena = new Arena(60);
        var attacker = arena.Add(0, -5.5f, 0);
        var victim = arena.Add(0.1f, -4, 180);
        for (var tick = 0; tick < 100 && victim.State != "KnockedOut"; tick++)
        {
            attacker.Play(tick is > 3 and < 60 ? Buttons.Tap : 0);
            arena.Tick();
        }
        Assert.InRange(TicksUntilUp(), 60, 180);

        attacker.Play(0);
        var second = arena.Add(victim.Position.X, victim.Position.Z - 1.5f, 0);
        var bystander = arena.Add(victim.Position.X + 1.5f, victim.Position.Z, 0);
        for (var tick = 0; tick < 20 && !bystander.WasHit; tick++)
        {
            second.Play(tick == 3 ? Buttons.Tap : 0);
            arena.Tick();
        }
        Assert.Equal((true, "GettingUp"), (bystander.WasHit, victim.State));

        int TicksUntilUp()
        {
            for (var tick = 0; tick < 300; tick++)
            {
                var way = victim.Position - attacker.Position;
                attacker.Play(
                    Buttons.Sprint | (way.Length() < 3.5f && tick % 8 == 0 ? Buttons.Tap : 0),
                    Vector2.Normalize(new Vector2(way.X, way.Z))
                );
                arena.Tick();
                if (victim.State == "GettingUp")
                    return tick;
            }
            return int.MaxValue;
        }
    }

    [Fact]
    public void Getting_up_takes_its_time_also_after_a_death_in_the_middle_of_it()
    {
        using var arena = new Arena();
        var hero = arena.Add(0, 0, 0);
        KnockOut();
        arena.World.Get<Health>(hero.Entity).Hp = 0;
        Wait("DeadOnGround");
        arena.World.Get<Health>(hero.Entity).Hp = 1;
        Wait("Idle");
        KnockOut();
        Assert.InRange(Wait("Recover"), 30, 45);

        void KnockOut()
        {
            arena.Hit(hero, "MegaKnock", "None");
            Wait("GettingUp");
        }

        int Wait(string state)
        {
            for (var tick = 1; tick < 300; tick++)
            {
                arena.Tick();
                if (hero.State == state)
                    return tick;
            }
            return int.MaxValue;
        }
    }

    [Fact]
    public void Who_is_sprung_up_lands_softly()
    {
        using var arena = new Arena();
        var hero = arena.Add(0, 0, 0);
        arena.Hit(hero, "None", "Trampoline");
        var (top, states) = (0f, new HashSet<string>());
        for (var tick = 0; tick < 150; tick++)
        {
            arena.Tick();
            top = MathF.Max(top, hero.Position.Y);
            states.Add(hero.State);
        }
        Assert.InRange(top, 6, 10);
        Assert.Contains("Land", states);
        Assert.DoesNotContain("LandHard", states);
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
        Assert.All(stops, ticks => Assert.InRange(ticks, 1, 9));
    }

    /// <summary>The player taps so many metres before a rival, and presses jump once the last of some blows has
    /// met.</summary>
    [Theory]
    [InlineData((Buttons)0, 1.5f, 2)]
    [InlineData(Buttons.Sprint, 3, 1)]
    [InlineData(Buttons.Sprint, 6, 1)]
    public void A_jump_pressed_while_a_hit_stops_both_is_not_lost(Buttons pace, float distance, int blows)
    {
        using var arena = new Arena(60);
        var hero = arena.Add(0, -12, 0);
        var rival = arena.Add(0.1f, 0, 180);
        var top = 0f;
        for (var tick = 0; tick < 200; tick++)
        {
            var isNear = hero.Position.Z > -distance;
            hero.Play(
                pace
                    | (
                        blows == 0 ? Buttons.Jump
                        : isNear && tick % 8 == 0 ? Buttons.Tap
                        : 0
                    ),
                Vector2.UnitY
            );
            arena.Tick();
            if (rival.WasHit)
                blows--;
            top = MathF.Max(top, hero.Position.Y);
        }
        Assert.InRange(top, 1, 3);
    }

    [Fact]
    public void A_blow_through_a_crowd_takes_no_longer_than_one_at_a_single_rival()
    {
        using var arena = new Arena(60);
        var hero = arena.Add(0, -12, 0);
        for (var i = 0; i < 6; i++)
            arena.Add(i % 2 * 0.5f, i * 0.6f, 0);
        var ticks = 0;
        for (var tick = 0; tick < 200; tick++)
        {
            hero.Play(Buttons.Sprint | (ticks == 0 && hero.Position.Z > -3 ? Buttons.Tap : 0), Vector2.UnitY);
            arena.Tick();
            if (hero.State == "SprintAttack")
                ticks++;
        }
        Assert.InRange(ticks, 40, 50);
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
            puncher.Play(tick == 31 ? Buttons.Tap : 0);
            arena.Tick();
            wasPunched |= slammer.WasHit;
        }
        Assert.Equal((true, "Attack", "Dying by Slam"), (wasPunched, slammer.State, puncher.Blow));
    }

    /// <summary>A star above the head of whoever lifts a mallet warns the others. People need a third of a second to
    /// act on it.</summary>
    [Theory]
    [InlineData(24, Buttons.Jump, false)]
    [InlineData(18, (Buttons)0, false)]
    [InlineData(99, (Buttons)0, true)]
    public void Who_gets_out_of_the_way_of_a_mallet_in_time_lives(int tick, Buttons button, bool dies)
    {
        using var arena = new Arena();
        var slammer = arena.Add(0, -1, 0);
        var victim = arena.Add(0.1f, 0.7f, 180);
        slammer.Hold("Mallet");
        for (var now = 0; now < 60; now++)
        {
            slammer.Play(now == 0 ? Buttons.Tap : 0);
            victim.Play(now > tick ? button : 0, now > tick ? Vector2.UnitX : default);
            arena.Tick();
        }
        Assert.Equal(dies, arena.World.Get<Health>(victim.Entity).IsDead);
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
            Assert.Equal("Thrown by SprintKick", victim.Blow);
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
            if (victim.State == "Thrown" && !victim.WasHit)
                fastest = MathF.Max(
                    fastest,
                    arena.World.Get<KinematicCharacterBody>(victim.Entity).RelativeVelocity.Horizontal().Length()
                );
        }
        Assert.InRange(fastest, 9, 11);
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
