/*
 * Puts heroes at chosen places on real maps, lets time run at 60 ticks a second and checks whether
 * the machines throw, drop, kill or pay them. Each test begins with Open, whose idle hero starts
 * the clock of the machines, so the seconds in a test count from just after that. Play turns
 * seconds into ticks and Strike makes one blow. Coins, Holds and IsDead read the outcome from the
 * world. Places and times are fitted to the maps, so moving or retiming a machine there means
 * checking these numbers too.
 */
using System.Numerics;
using Engine.Entities;
using Engine.Maths;
using Engine.Transforms;
using Pexa.Common.Character;
using Pexa.Common.Gameplay.Collectables;
using Pexa.Common.Input;
using Pexa.Common.Items;
using Pexa.Common.Score;
using Pexa.Common.Spawn.Components;
using Pexa.Generated;

namespace Pexa.Tests;

/// <summary>Tests what the machines of the fight and coin maps do to heroes, on the maps themselves.</summary>
public sealed class ArenaContraptionTests
{
    /// <summary>The player stands at x and z, faces along a yaw and strikes a number of times; the victim stands in
    /// front.</summary>
    [Theory]
    [InlineData("toybox", 0, -2.4f, 1, 5, 0, "Thrown by Push")]
    [InlineData("tilt", 0, 13.2f, 3, 7, -4, "Dead by None")]
    public void Who_sets_off_a_trap_earns_what_it_does(
        string map,
        float x,
        float z,
        int blows,
        float victimX,
        float victimZ,
        string blow
    )
    {
        using var arena = Open(map);
        var striker = arena.Add(x, z, 0);
        var victim = arena.Add(victimX, victimZ, 0);
        Play(arena, 2);
        // The victim must outlive the wait, or its later fate would say nothing about the blows.
        Assert.False(IsDead(arena, victim));

        for (var i = 0; i < blows; i++)
            Strike(arena, striker);
        // Waits at most 240 ticks, four seconds, and ends with the first hit. If none comes, the
        // checks below fail.
        for (var tick = 0; tick < 240 && !victim.WasHit; tick++)
            arena.Tick();

        Assert.Equal(blow, victim.Blow);
        // The trap does the harm, yet the mark on the victim must name the hero who set it off.
        Assert.Equal(striker.Entity, victim.Mark.Character);
        Assert.False(IsDead(arena, striker));
    }

    [Theory]
    [InlineData("cushion-court", 0, 0, 6, 17, 20, -100, -2)] // the side patches go first,
    [InlineData("cushion-court", 6, 0, 6, 39, 42, -100, -2)] // the corners the next time
    [InlineData("bath-harbour", 0.5f, 2, 0, 0.6f, 1.5f, 8, 12)]
    [InlineData("washing-day", -3, 3.2f, 20, 13.8f, 14.7f, 3.6f, 7)]
    public void Who_waits_on_the_spot_is_dropped_or_thrown_in_time(
        string map,
        float x,
        float y,
        float z,
        float safeUntil,
        float then,
        float lowest,
        float highest
    )
    {
        using var arena = Open(map);
        var hero = arena.Add(x, z, 0);
        // Get returns a reference, so this raises the hero in the world itself, from the height
        // Add gave it to the top of what it shall stand on.
        arena.World.Get<LocalTransform>(hero.Entity).Position.Y += y;

        Play(arena, safeUntil);
        // Until this moment the hero must still be at its first height, give or take 0.3. This
        // catches a machine that acts too early.
        Assert.Equal(y, hero.Position.Y, 0.3f);
        // Both times count from the same start, so only the difference is played: 0.6 and 1.5 make
        // 0.9 seconds more.
        Play(arena, then - safeUntil);
        // A range below zero means dropped through the floor, as -100 to -2; one above the start
        // means thrown, as 8 to 12 from a height of 2.
        Assert.InRange(hero.Position.Y, lowest, highest);
    }

    /// <summary>The hero falls past an edge that lies ahead of it.</summary>
    [Theory]
    [InlineData("washing-day", -2.9f, 1.2f, 13.5f)]
    [InlineData("washing-day", 1.8f, 1.8f, 13.5f)]
    [InlineData("cushion-court", 0, -1.6f, -15.6f)]
    public void Whoever_gets_hold_of_an_edge_can_climb_it(string map, float x, float y, float z)
    {
        using var arena = Open(map);
        var hero = arena.Add(0, -5, 0);
        Play(arena, 0.05f);
        // Puts the hero in the air just before the edge, after a few ticks of life elsewhere on
        // the map.
        arena.World.Get<LocalTransform>(hero.Entity).Position = new Vector3(x, y, z);
        // Holds the stick ahead for 45 ticks, three quarters of a second, which has to be enough
        // to catch the edge and climb it.
        for (var tick = 0; tick < 45; tick++)
        {
            hero.Play(Buttons.Empty, Vector2.UnitY);
            arena.Tick();
        }
        // Only a climb ends higher than the start: from 1.2 the hero has to reach 2.5 to 4.2.
        Assert.InRange(hero.Position.Y, y + 1.3f, y + 3);
    }

    [Fact]
    public void A_blow_into_the_air_stops_before_hot_pudding()
    {
        using var arena = Open("toybox");
        var hero = arena.Add(-6.4f, 11.2f, 0);
        Play(arena, 2);
        Strike(arena, hero);
        Play(arena, 30);
        Assert.False(IsDead(arena, hero));
        // The lower limit shows that the blow did carry the hero ahead from 11.2, the upper one
        // that it stopped in time.
        Assert.InRange(hero.Position.Z, 11.4f, 12.3f);
    }

    [Fact]
    public void Whoever_hangs_in_a_hole_of_the_bed_is_back_on_top_when_it_closes()
    {
        using var arena = Open("cushion-court");
        var hero = arena.Add(0, 0, 0);
        // After 20 seconds the side patches are open, as the cases of the waiting hero above show,
        // so there is an edge to hang from.
        Play(arena, 20);
        arena.World.Get<LocalTransform>(hero.Entity).Position = new Vector3(0, -1.6f, 8.4f);
        // Ends as soon as the hero hangs, since holding the stick any longer could pull it up.
        for (var tick = 0; tick < 60 && hero.State != "Hang"; tick++)
        {
            hero.Play(Buttons.Empty, Vector2.UnitY);
            arena.Tick();
        }
        // Lets go of the stick so that the hero keeps hanging. The check a second later makes sure
        // that it did not climb by itself.
        hero.Play(Buttons.Empty);
        Play(arena, 1);
        Assert.Equal("Hang", hero.State);

        Play(arena, 4);
        // The floor of the bed is at height 0, so the closing patch has to bring the hero back up
        // there.
        Assert.Equal(0, hero.Position.Y, 0.1f);
    }

    /// <summary>The player runs to the edge, a few degrees towards the boxcar, and jumps.</summary>
    [Theory]
    [InlineData(-16.2f, 10)]
    [InlineData(-16, 20)]
    public void Whoever_jumps_along_the_boxcar_runs_on_it(float z, float degrees)
    {
        using var arena = Open("last-train");
        var hero = arena.Add(38.5f, z, -90);
        // The hero faces -90 degrees, towards lower x. With 10 degrees the way is about (-0.98,
        // 0.17) in x and z.
        var way = Rotations.AboutUp(degrees - 90).Forward();
        for (var tick = 0; tick < 140 && hero.Position.X > 25; tick++)
        {
            // Jumps only within one unit of x before the gap. The negative absolute value steers
            // towards lower z, whatever sign the turned direction has.
            hero.Play(hero.Position.X is > 33.2f and < 34.2f ? Buttons.Jump : 0, new Vector2(way.X, -MathF.Abs(way.Z)));
            arena.Tick();
        }
        // The loop ends at 25 or after 140 ticks. A hero who was held up is still beyond 25 by
        // then and fails.
        Assert.InRange(hero.Position.X, 20, 25);
    }

    [Fact]
    public void The_alarm_clock_keeps_the_toys_back_until_all_sleep_again()
    {
        using var arena = Open("cushion-court");
        var paused = new List<int>();
        // The pauses add up, so the dispensers are looked at after 10, 18 and 24 seconds: before,
        // during and after the alarm.
        foreach (var seconds in new[] { 10, 8, 6 })
        {
            Play(arena, seconds);
            // Opens a new count, to which the loop below adds one for each paused dispenser.
            paused.Add(0);
            foreach (var stand in arena.World.Query<ItemDispenserState>())
                paused[^1] += stand.Get<ItemDispenserState>().IsPause ? 1 : 0;
        }
        Assert.Equal([0, 4, 0], paused);
    }

    [Fact]
    public void The_mole_drops_coins_and_a_toy_where_it_is_whacked_and_comes_up_elsewhere()
    {
        using var arena = Open("coin-garden");
        var hero = arena.Add(-6.2f, -8, 0);
        Play(arena, 1.5f);
        // The map has coins of its own, so later counts are compared with this one.
        var coins = Coins(arena);

        Strike(arena, hero);
        Assert.Equal(coins + 8, Coins(arena));
        // The toy either still lies there or was picked up at once by the hero, who stands right
        // beside it.
        Assert.True(arena.World.Query<TemporaryDispenserTag>().Count == 1 || Holds(arena, hero));

        Play(arena, 6.5f);
        Strike(arena, hero);
        // The eight coins are gone by now, and a second blow at the same place brings no new ones,
        // since the mole is no longer there.
        Assert.Equal(coins, Coins(arena));
    }

    [Theory]
    [InlineData(Buttons.Empty, 0)]
    [InlineData(Buttons.Slide, 6)]
    public void A_piggy_bank_breaks_for_a_slide_but_not_for_a_run(Buttons atLast, int savings)
    {
        using var arena = Open("coin-garden");
        var hero = arena.Add(-14.6f, 3.5f, 0);
        Play(arena, 0.2f);
        var coins = Coins(arena);

        for (var tick = 0; tick < 70; tick++)
        {
            // Both cases run for the first 25 ticks. From then on one slides and the other runs
            // on, so the slide alone makes the difference.
            hero.Play(tick > 24 ? atLast : Buttons.Empty, Vector2.UnitY);
            arena.Tick();
        }
        Assert.Equal(coins + savings, Coins(arena));
    }

    [Fact]
    public void The_washing_machine_pays_out_while_its_door_is_open()
    {
        using var arena = Open("washing-day");
        Play(arena, 1);
        var coins = Coins(arena);
        Play(arena, 16);
        // Counted while the door is open. Seven seconds later the count has to be back where it
        // began.
        Assert.Equal(coins + 11, Coins(arena));
        Play(arena, 7);
        Assert.Equal(coins, Coins(arena));
    }

    [Fact]
    public void A_coin_counts_once()
    {
        using var arena = Open("coin-garden");
        var hero = arena.Add(7, 0.9f, 0);
        Play(arena, 0.5f);
        // The hero stands at the coin for 30 ticks, so a coin counted on more than one of them
        // would give a higher score.
        Assert.Equal(1, arena.World.Get<AddCoinScoreRequest>(hero.Entity).Score);
    }

    /// <summary>A single coin on a map would make its bots hunt for coins and not for each other.</summary>
    [Theory]
    [InlineData("toybox")]
    [InlineData("tilt")]
    [InlineData("cushion-court")]
    public void A_fight_has_no_coins(string map)
    {
        using var arena = Open(map);
        Assert.Equal(0, Coins(arena));
    }

    /// <summary>Starts a map with a hero who only stands on a spawn point, and with all machines in their first
    /// state.</summary>
    static Arena Open(string map)
    {
        // The idle hero has to come before those of the test: machines begin with the first hero,
        // and they get 0.1 seconds, six ticks, to do so. It is moved to the last spawn point to be
        // out of the way.
        var arena = new Arena(level: map);
        var spawn = arena.World.Singleton<RespawnSystemPreset>().SettingsRef.AllPoints[^1].Position;
        arena.World.Get<LocalTransform>(arena.Add(0, 0, 0).Entity).Position = spawn;
        Play(arena, 0.1f);
        return arena;
    }

    static int Coins(Arena arena) => arena.World.Query<CollectablesDispenser>().Count;

    static bool Holds(Arena arena, Arena.Fighter hero) =>
        arena.World.Get<ItemHandCharacter>(hero.Entity).Type != ItemType.None;

    static bool IsDead(Arena arena, Arena.Fighter hero) => arena.World.Get<Health>(hero.Entity).IsDead;

    /// <summary>
    /// Taps for a single tick and then waits 0.7 seconds, so that the blow is over before the next
    /// one begins. Several blows in a row therefore take several times that long.
    /// </summary>
    static void Strike(Arena arena, Arena.Fighter hero)
    {
        hero.Play(Buttons.Tap);
        arena.Tick();
        hero.Play(Buttons.Empty);
        Play(arena, 0.7f);
    }

    /// <summary>
    /// Plays whole ticks and rounds a remainder up: 1.5 seconds are 90 ticks, 0.01 seconds are one.
    /// Zero or less plays none.
    /// </summary>
    static void Play(Arena arena, float seconds)
    {
        for (var tick = 0; tick < seconds * 60; tick++)
            arena.Tick();
    }
}
