using System.Numerics;
using Engine.Character;
using Engine.Entities;
using Engine.Transforms;
using Pexa.Common.Character.TargetSelection.Components;
using Pexa.Common.ImpactEffects;
using Pexa.Common.Input;
using Pexa.Common.Items;
using Pexa.Generated;

namespace Pexa.Tests;

/// <summary>Tests great blows, walls, and how heroes get back onto their feet.</summary>
public sealed class MoveTests : IDisposable
{
    readonly Arena _arena = new(length: 60);

    public void Dispose() => _arena.Dispose();

    /// <summary>The victim stands too far away for the blow with which winding up begins.</summary>
    [Theory]
    [InlineData("None", 60, "KnockedOut by HeavySwing", 9)]
    [InlineData("Fish", 60, "KnockedOut by HeavySwing", 6)]
    [InlineData("Mallet", 60, "Dying by Slam", 7)]
    [InlineData("Fish", 30, "Hit by Swing", 8)]
    public void A_button_held_long_enough_lets_go_a_great_blow(string toy, int held, string blow, int charges)
    {
        var attacker = _arena.Add(0, 0, 0);
        var victim = _arena.Add(0.2f, toy == "Mallet" ? 5 : 5.7f, 180);
        attacker.Hold(toy);

        var seen = "";
        for (var tick = 0; tick < 140; tick++)
        {
            attacker.Play(tick < held ? Buttons.Tap : 0);
            _arena.Tick();
            if (victim.WasHit)
                seen += victim.Blow;
        }

        Assert.Equal(blow, seen);
        Assert.Equal(charges, _arena.World.Get<ItemConsumableData>(attacker.Entity).Charges);
        Assert.Equal("Idle", attacker.State);
    }

    [Fact]
    public void Hands_fly_to_a_rope_from_as_far_off_as_they_can_catch_it()
    {
        _arena.Build("""{ "piece": "zipline", "at": [0, 0, -10], "with": { "length": 22, "drop": 0.6 } }""");
        var hero = _arena.Add(2.5f, -5, 0);
        var (last, longest) = (hero.Position, 0f);
        for (var tick = 0; tick < 70; tick++)
        {
            hero.Play(tick < 12 ? 0 : Buttons.Jump, Vector2.UnitY);
            _arena.Tick();
            longest = MathF.Max(longest, Vector3.Distance(last, hero.Position));
            last = hero.Position;
        }
        Assert.Equal("Rope", hero.State);
        Assert.InRange(longest, 0.1f, 0.35f);
    }

    [Fact]
    public void A_mallet_in_the_air_comes_down_on_all_who_stand_near()
    {
        var attacker = _arena.Add(0, 0, 0);
        Arena.Fighter[] victims = [_arena.Add(1.3f, 0.8f, 0), _arena.Add(-1.2f, 0.6f, 0)];
        attacker.Hold("Mallet");

        var seen = new List<string>();
        for (var tick = 0; tick < 90; tick++)
        {
            attacker.Play(
                tick < 20 ? Buttons.Jump
                : tick == 20 ? Buttons.Tap
                : 0
            );
            _arena.Tick();
            seen.AddRange(victims.Where(victim => victim.WasHit).Select(victim => victim.Blow));
        }
        Assert.Equal(["Thrown by FlyingSwing", "Thrown by FlyingSwing"], seen);
    }

    [Theory]
    [InlineData("Mallet")]
    [InlineData("Fish")]
    [InlineData("None")]
    public void Who_jumps_at_somebody_out_of_a_run_hits_them(string toy)
    {
        var attacker = _arena.Add(0, -15, 0);
        var victim = _arena.Add(0.2f, 0, 180);
        attacker.Hold(toy);
        for (var tick = 0; tick < 150 && !victim.WasHit; tick++)
        {
            var way = victim.Position.Z - attacker.Position.Z;
            attacker.Play((way < 3 ? Buttons.Jump : 0) | (way < 1.5f ? Buttons.Tap : 0), Vector2.UnitY);
            _arena.Tick();
        }
        Assert.True(victim.WasHit);
    }

    [Theory]
    [InlineData("CorkGun", 0.9f, 0)]
    [InlineData("CorkGun", 1.6f, 0)]
    [InlineData("CreamPie", 0.9f, 0)]
    [InlineData("CreamPie", 9, 0)]
    [InlineData("BubbleCannon", 0.9f, 0)]
    [InlineData("CorkGun", 6, 180)]
    public void A_shot_hits_near_and_far_and_drives_its_victim_away(string toy, float away, float turned)
    {
        var shooter = _arena.Add(0, 0, turned);
        var victim = _arena.Add(0.1f, away, 180);
        shooter.Hold(toy);
        for (var tick = 0; tick < 120; tick++)
        {
            shooter.Play(tick < 5 ? Buttons.Tap : 0);
            _arena.Tick();
        }
        Assert.Equal(shooter.Entity, victim.Mark.Character);
        Assert.True(victim.Position.Z > away + 0.8f, $"It went from {away} m to {victim.Position}.");
    }

    [Theory]
    [InlineData("CreamPie")]
    [InlineData("BubbleCannon")]
    public void What_is_thrown_reaches_as_far_as_targets_are_marked(string toy)
    {
        var shooter = _arena.Add(0, -15, 0);
        var victim = _arena.Add(0, 0.5f, 180);
        _arena.Add(0, 2, 180);
        shooter.Hold(toy);
        for (var tick = 0; tick < 120 && !victim.WasHit; tick++)
        {
            shooter.Play(tick < 5 ? Buttons.Tap : 0);
            _arena.Tick();
        }
        Assert.True(victim.WasHit);

        _arena.World.Destroy(victim.Entity);
        _arena.Tick();
        Assert.True(_arena.World.Get<SelectedTarget>(shooter.Entity).Entity.IsNull);
    }

    [Theory]
    [InlineData(22)]
    [InlineData(28)]
    [InlineData(34)]
    public void Landing_does_not_call_off_a_throw(int tap)
    {
        var shooter = _arena.Add(0, 0, 0);
        shooter.Hold("CreamPie");
        for (var tick = 0; tick < 90; tick++)
        {
            shooter.Play(
                tick < 8 ? Buttons.Jump
                : tick == tap ? Buttons.Tap
                : 0
            );
            _arena.Tick();
        }
        Assert.Equal(8, _arena.World.Get<ItemConsumableData>(shooter.Entity).Charges);
    }

    [Fact]
    public void Every_shot_costs_a_charge_whenever_the_button_is_let_go()
    {
        var shooter = _arena.Add(0, 0, 0);
        for (var held = 24; held < 48; held++)
        {
            shooter.Hold("CorkGun");
            var shots = new HashSet<uint>();
            for (var tick = 0; tick < 80; tick++)
            {
                shooter.Play(tick < held ? Buttons.Tap : 0);
                _arena.Tick();
                foreach (var row in _arena.World.Query<ImpactEffect>())
                    if (row.Get<ImpactEffect>().Request is { Speed: > 0 } trail && trail.Start == _arena.Now)
                        shots.Add(trail.Start.Index);
            }
            var left = _arena.World.Get<ItemConsumableData>(shooter.Entity).Charges;
            Assert.Equal((held, 9 - shots.Count), (held, left));
        }
    }

    [Theory]
    [InlineData(Buttons.Jump, "Jump")]
    [InlineData(Buttons.Slide, "SlideOff")]
    public void Who_keeps_shooting_can_still_jump_and_slide(Buttons buttons, string state)
    {
        var shooter = _arena.Add(0, -15, 0);
        shooter.Hold("CorkGun");
        Play(shooter, 60, Buttons.Tap, stick: Vector2.UnitY);
        Assert.Equal("Shoot", shooter.State);
        Play(shooter, 1, Buttons.Tap | buttons, stick: Vector2.UnitY);
        Assert.Equal(state, shooter.State);
    }

    [Fact]
    public void Who_stands_slides_where_they_look()
    {
        var hero = _arena.Add(0, 0, 90);
        Play(hero, 20, Buttons.Slide);
        Assert.Equal("Slide", hero.State);
        Assert.InRange(hero.Position.X, 2, 4);
        Assert.Equal(0, hero.Position.Z, 0.1f);
    }

    [Fact]
    public void Who_is_thrown_into_a_wall_sticks_to_it_back_first_and_loses_the_toy()
    {
        _arena.Build("""{ "box": [10, 6, 1], "at": [0, 0, 9.5] }""");
        var victim = _arena.Add(0, 5, 90);
        victim.Hold("Fish");

        KnockOut(victim, until: "Splat");
        Play(victim, 10);

        Assert.InRange(_arena.World.Get<LocalTransform>(victim.Entity).Forward.Z, -1, -0.9f);
        Assert.Equal(ItemType.None, _arena.World.Get<ItemHandCharacter>(victim.Entity).Type);
        Play(victim, 90);
        Assert.Equal("Idle", victim.State);
    }

    [Fact]
    public void Getting_up_takes_its_time_every_time_and_a_roll_is_quicker()
    {
        var victim = _arena.Add(0, -20, 180);
        var ticks = new List<int>();
        foreach (var buttons in new[] { Buttons.Empty, Buttons.Empty, Buttons.Jump })
        {
            KnockOut(victim, until: "Lying");
            var lay = victim.Position;
            ticks.Add(0);
            for (; victim.State != "Idle" && ticks[^1] < 200; ticks[^1]++)
                Play(victim, 1, ticks[^1] == 25 ? buttons : 0);
            Assert.Equal(buttons == Buttons.Jump, Vector3.Distance(lay, victim.Position) > 1);
        }
        Assert.Equal(ticks[0], ticks[1]);
        Assert.InRange(ticks[2], 40, ticks[0] - 20);
    }

    [Theory]
    [InlineData(1, 0)]
    [InlineData(0, 1)]
    [InlineData(0, -1)]
    public void Who_jumps_up_goes_where_the_stick_points(float x, float z)
    {
        var victim = _arena.Add(0, -20, 180);
        KnockOut(victim, until: "Lying");
        var lay = victim.Position;
        // The press comes a little early.
        Play(victim, 10);
        Play(victim, 1, Buttons.Jump);
        for (var tick = 0; tick < 60 && victim.State != "Recover"; tick++)
            Play(victim, 1, stick: new Vector2(x, z));
        Assert.InRange(Vector3.Dot(victim.Position - lay, new Vector3(x, 0, z)), 1, 3);
    }

    [Fact]
    public void A_tap_during_a_kick_in_the_air_gives_a_blow_on_the_ground()
    {
        var hero = _arena.Add(0, 0, 0);
        var states = "";
        for (var tick = 0; tick < 90; tick++)
        {
            Play(
                hero,
                1,
                tick < 10 ? Buttons.Jump
                    : tick is 25 or 37 ? Buttons.Tap
                    : 0,
                Vector2.UnitY
            );
            if (!states.EndsWith(hero.State))
                states += " " + hero.State;
        }
        Assert.Contains("AirAttack Land Run Attack", states);
    }

    [Fact]
    public void Who_has_got_up_runs_faster_for_a_while()
    {
        var victim = _arena.Add(0, -22, 180);
        KnockOut(victim, until: "GettingUp");
        Play(victim, 40);

        Play(victim, 30, stick: Vector2.UnitY);
        Assert.InRange(Speed(victim), 9, 11);
        Play(victim, 200, stick: Vector2.UnitY);
        Assert.Equal(8, Speed(victim), 0.1f);
    }

    [Fact]
    public void A_tester_flies_through_walls_until_the_key_is_pressed_again()
    {
        _arena.Build("""{ "box": [10, 6, 1], "at": [0, 0, 3] }""");
        var hero = _arena.Add(0, 0, 0);
        Play(hero, 10);

        Play(hero, 1, Buttons.Debug0);
        Play(hero, 40, stick: Vector2.UnitY);
        Assert.InRange(hero.Position.Z, 5, 8);

        Play(hero, 1, Buttons.Debug0);
        Play(hero, 60);
        Assert.Equal("Idle", hero.State);
    }

    float Speed(Arena.Fighter hero) => _arena.World.Get<KinematicCharacterBody>(hero.Entity).RelativeVelocity.Length();

    /// <summary>Hits the victim with a great blow along Z.</summary>
    void KnockOut(Arena.Fighter victim, string until)
    {
        var attacker = _arena.Add(victim.Position.X, victim.Position.Z - 1.5f, 0);
        for (var tick = 0; tick < 300 && victim.State != until; tick++)
        {
            attacker.Play(tick is > 3 and < 60 ? Buttons.Tap : 0);
            Play(victim, 1);
        }
        Assert.Equal(until, victim.State);
        _arena.World.Get<LocalTransform>(attacker.Entity).Position.X += 10;
    }

    void Play(Arena.Fighter hero, int ticks, Buttons buttons = Buttons.Empty, Vector2 stick = default)
    {
        while (ticks-- > 0)
        {
            hero.Play(buttons, stick);
            _arena.Tick();
        }
    }
}
