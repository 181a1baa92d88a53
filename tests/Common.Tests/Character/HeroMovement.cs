using System.Numerics;
using Engine.Physics;
using Engine.Transforms;
using Pexa.Common.Character.Checkers.Components;
using Pexa.Common.Input;

namespace Pexa.Tests;

/// <summary>Limits of how the hero moves, in numbers. They follow from content/machines and content/presets: whoever
/// tunes those on purpose may change the limits here.</summary>
public class HeroMovement
{
    static readonly Vector2 Ahead = Vector2.UnitY;

    [Fact]
    public void It_is_quick_to_start_to_stop_and_to_turn()
    {
        using var course = new HeroCourse();
        course.Play(5);
        Assert.InRange(course.Play(30, Ahead, until: () => course.Speed > 7.8f), 8, 16);
        course.Play(20, Ahead);
        Assert.Equal(8, course.Speed, 0.1f);

        var start = course.Position.Z;
        Assert.InRange(course.Play(30, until: () => course.Speed == 0), 5, 18);
        Assert.InRange(course.Position.Z - start, 0.2f, 1);

        course.Play(30, Ahead);
        Assert.InRange(course.Play(40, -Ahead, until: () => course.Velocity.Z < -7.8f), 8, 24);
    }

    [Fact]
    public void A_sprint_is_faster_and_slow_to_turn_and_to_stop()
    {
        using var course = new HeroCourse();
        course.Play(80, Ahead, Buttons.Sprint);
        Assert.Equal(10, course.Speed, 0.1f);

        var bend = course.Position.Z;
        Assert.InRange(course.Play(60, Vector2.UnitX, Buttons.Sprint, () => course.Velocity.Z < 0.5f), 20, 40);
        Assert.InRange(course.Position.Z - bend, 1.5f, 3);

        course.Play(60, Vector2.UnitX, Buttons.Sprint);
        var skid = course.Position.X;
        Assert.InRange(course.Play(60, until: () => course.Speed == 0), 18, 40);
        Assert.InRange(course.Position.X - skid, 1.5f, 3);
    }

    [Theory]
    [InlineData(Buttons.Empty)]
    [InlineData(Buttons.Sprint)]
    public void A_taunt_ends_a_run(Buttons buttons)
    {
        using var course = new HeroCourse();
        course.Play(60, Ahead, buttons);
        course.TauntSlot = 1;
        course.Play(30);
        Assert.Equal(("Taunt", 0), (course.State, course.Speed));
    }

    [Theory]
    [InlineData(40, 2, 2.4f, 6, 7)]
    [InlineData(2, 1, 1.5f, 3.5f, 5)]
    public void A_jump_is_as_high_as_the_button_is_held(
        int hold,
        float lowest,
        float highest,
        float shortest,
        float longest
    )
    {
        using var course = new HeroCourse();
        course.Play(30, Ahead);
        var (start, top) = (course.Position, 0f);
        course.Play(hold, Ahead, Buttons.Jump, () => Top() < 0);
        course.Play(60, Ahead, until: () => Top() >= 0 && course.IsGrounded);
        Assert.InRange(top, lowest, highest);
        Assert.InRange(course.Position.Z - start.Z, shortest, longest);
        Assert.Equal(8, course.Speed, 0.1f);

        float Top() => top = MathF.Max(top, course.Position.Y - start.Y);
    }

    [Theory]
    [InlineData(Buttons.Empty, 8)]
    [InlineData(Buttons.Sprint, 9.5f)]
    public void Small_turns_count_in_the_air_and_cost_no_speed(Buttons buttons, float speed)
    {
        using var course = new HeroCourse();
        course.Play(80, Ahead, buttons);
        course.Play(2, Ahead, buttons | Buttons.Jump);
        var (sin, cos) = MathF.SinCos(15 * MathF.PI / 180);
        course.Play(30, new Vector2(sin, cos), buttons | Buttons.Jump);
        Assert.InRange(MathF.Atan2(course.Velocity.X, course.Velocity.Z) * 180 / MathF.PI, 9, 15);
        Assert.Equal(speed, course.Speed, 0.4f);
    }

    [Theory]
    [InlineData(8, true)]
    [InlineData(12, false)]
    public void A_jump_still_counts_a_moment_after_the_edge(int late, bool jumps)
    {
        using var course = new HeroCourse(10).WithBox(new Vector3(6, 1, 10), new Vector3(0, 10, 0));
        course.Play(60, Ahead, until: () => !course.IsGrounded);
        course.Play(late, Ahead);
        course.Play(4, Ahead, Buttons.Jump);
        Assert.Equal(jumps, course.Velocity.Y > 5);
    }

    [Theory]
    [InlineData(6, true)]
    [InlineData(20, false)]
    public void A_jump_counts_a_moment_before_the_landing(int early, bool jumps)
    {
        using var course = new HeroCourse(3);
        var landing = course.Play(60, until: () => course.IsGrounded);
        using var again = new HeroCourse(3);
        again.Play(landing - early);
        again.Play(1, buttons: Buttons.Jump);
        again.Play(early + 3);
        Assert.Equal(jumps, again.Velocity.Y > 5);
    }

    [Theory]
    [InlineData(0.1f)]
    [InlineData(0.3f)]
    [InlineData(0.6f)]
    public void Small_steps_hardly_slow_it_down(float height)
    {
        using var flat = new HeroCourse();
        flat.Play(80, Ahead);
        using var course = new HeroCourse().WithBox(new Vector3(10, 2, 20), new Vector3(0, height, 15));
        course.Play(80, Ahead);
        Assert.Equal(height, course.Position.Y, 0.05f);
        Assert.InRange(flat.Position.Z - course.Position.Z, -0.1f, 0.6f);
    }

    [Theory]
    [InlineData(30)]
    [InlineData(-30)]
    public void Slopes_carry_it_without_a_hop_and_hold_it_still(float pitch)
    {
        using var course = new HeroCourse(floor: false)
            .WithBox(new Vector3(10, 1, 10), Vector3.Zero)
            .WithSlope(5, pitch);
        for (var i = 0; i < 100; i++)
        {
            course.Tick(Ahead);
            Assert.True(course.IsGrounded, $"left the ground in tick {i}");
        }
        course.Play(30);
        var rest = course.Position;
        course.Play(60);
        Assert.Equal(rest, course.Position);
    }

    [Theory]
    [InlineData(0.2f, 0.85f)]
    [InlineData(-0.2f, 0.98f)]
    public void It_runs_up_and_down_stairs(float rise, float share)
    {
        using var course = new HeroCourse(floor: false).WithBox(new Vector3(10, 1, 8), Vector3.Zero);
        for (var i = 0; i < 40; i++)
            course.WithBox(new Vector3(10, 4, 0.35f), new Vector3(0, rise * (i + 1), 4.175f + i * 0.35f));
        course.Play(40, Ahead);
        var start = course.Position.Z;
        for (var i = 0; i < 60; i++)
        {
            course.Tick(Ahead);
            Assert.True(course.IsGrounded, $"left the ground in tick {i}");
        }
        Assert.InRange(course.Position.Z - start, share * 8, 8.2f);
    }

    [Fact]
    public void A_jump_on_a_moving_platform_ends_where_it_began()
    {
        using var course = new HeroCourse(floor: false).WithPlatform(
            new Vector3(6, 1, 6),
            time => LocalTransform.At(new Vector3(0, 0, time * 4))
        );
        course.Play(60);
        var start = course.Position.Z;
        course.Play(5, buttons: Buttons.Jump);
        Assert.False(course.IsGrounded);
        var ticks = 5 + course.Play(60, until: () => course.IsGrounded);
        Assert.Equal(start + ticks * 4 / 60f, course.Position.Z, 0.1f);
    }

    [Fact]
    public void Neither_wall_nor_ceiling_holds_it()
    {
        using var course = new HeroCourse()
            .WithBox(new Vector3(10, 1, 3), new Vector3(0, 3.2f, 0))
            .WithBox(new Vector3(10, 9, 1), new Vector3(0, 9, 5));
        course.Play(3, buttons: Buttons.Jump);
        Assert.InRange(course.Play(30, buttons: Buttons.Jump, until: () => course.IsGrounded), 1, 16);

        course.Play(40, Ahead);
        Assert.Equal(0, course.Speed, 0.01f);
        Assert.InRange(course.Play(20, -Ahead, until: () => course.Speed > 4), 1, 8);
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(5, true)]
    [InlineData(15, true)]
    public void A_post_holds_it_only_while_it_runs_straight_at_it(float degrees, bool passes)
    {
        using var course = new HeroCourse().WithBox(new Vector3(0.4f, 3, 0.4f), new Vector3(0, 3, 8));
        course.Play(90, Ahead);
        var (sin, cos) = MathF.SinCos(degrees * MathF.PI / 180);
        Assert.Equal(passes, course.Play(45, new Vector2(sin, cos), until: () => course.Position.Z > 8) <= 45);
    }

    [Fact]
    public void It_runs_along_a_wall_and_jumps_off()
    {
        using var course = new HeroCourse().WithBox(new Vector3(1, 8, 80), new Vector3(1.5f, 8, 20));
        var along = Vector2.Normalize(new Vector2(0.6f, 1));
        course.Play(15, Ahead);
        course.Play(5, along);
        Assert.InRange(course.Play(40, along, Buttons.Jump, () => course.State == "WallRun"), 2, 20);
        var height = course.Position.Y;
        course.Play(45, along);
        Assert.Equal("WallRun", course.State);
        Assert.InRange(course.Position.Y - height, 0, 2);
        Assert.InRange(course.Speed, 7.5f, 10);

        course.Play(10, along, Buttons.Jump);
        Assert.InRange(course.Velocity.X, -9, -4);
        Assert.True(course.Velocity.Y > 4);
    }

    [Fact]
    public void It_does_not_run_on_along_a_wall_where_something_stops_it()
    {
        using var course = new HeroCourse()
            .WithBox(new Vector3(1, 8, 80), new Vector3(1.5f, 8, 20))
            .WithBox(new Vector3(10, 8, 1), new Vector3(0, 8, 12));
        var along = Vector2.Normalize(new Vector2(0.6f, 1));
        course.Play(20, Ahead);
        course.Play(40, along, Buttons.Jump, () => course.State == "WallRun");
        course.Play(60, along, until: () => course.Speed < 1);
        Assert.Equal("WallRun", course.State);
        course.Play(12, along);
        Assert.NotEqual("WallRun", course.State);
    }

    /// <summary>Players turn the stick first, and press the button a moment later.</summary>
    [Theory]
    [InlineData("WallRun", 8, true)]
    [InlineData("WallRun", 20, false)]
    [InlineData("WallClimb", 8, true)]
    [InlineData("WallClimb", 20, false)]
    public void A_jump_off_a_wall_still_counts_a_moment_after_turning_away(string state, int late, bool jumps)
    {
        var isAlong = state == "WallRun";
        using var course = new HeroCourse();
        if (isAlong)
            course.WithBox(new Vector3(1, 8, 80), new Vector3(1.5f, 8, 20));
        else
            course.WithBox(new Vector3(10, 9, 10), new Vector3(0, 9, 10));
        var toWall = isAlong ? Vector2.Normalize(new Vector2(0.6f, 1)) : Ahead;
        course.Play(25, Ahead);
        course.Play(60, toWall, Buttons.Jump, () => course.State == state);
        course.Play(5, toWall);
        Assert.Equal(state, course.State);

        course.Play(late, new Vector2(-1, -0.5f));
        course.Play(3, new Vector2(-1, -0.5f), Buttons.Jump);
        Assert.Equal(jumps, course.Velocity.Y > 5);
    }

    [Theory]
    [InlineData(2.2f, "PullUp")]
    [InlineData(3.7f, "Hang")]
    [InlineData(5, "WallClimb")]
    [InlineData(2.2f, "PullUp", 4)]
    [InlineData(3.7f, "Hang", 12)]
    public void It_gets_onto_ledges(float height, string state, float gate = 0)
    {
        using var course = new HeroCourse().WithBox(new Vector3(10, height, 10), new Vector3(0, height, 10));
        if (gate > 0)
            course.WithBox(
                new Vector3(10, gate, 8),
                new Vector3(0, gate, 6),
                material: new PhysicsMaterial(CollisionResponse.RaiseTriggerEvents)
            );
        course.Play(25, Ahead);
        Assert.InRange(course.Play(60, Ahead, Buttons.Jump, () => course.State == state), 1, 40);
        Assert.InRange(course.Play(80, Ahead, until: () => course.State == "Run"), 1, 60);
        Assert.Equal(height, course.Position.Y, 0.05f);
    }

    [Fact]
    public void It_falls_from_a_ledge_that_has_no_room_above()
    {
        using var course = new HeroCourse()
            .WithBox(new Vector3(10, 3.7f, 10), new Vector3(0, 3.7f, 10))
            .WithBox(new Vector3(10, 3, 10), new Vector3(0, 7.5f, 10));
        course.Play(25, Ahead);
        Assert.InRange(course.Play(60, Ahead, Buttons.Jump, () => course.State == "Hang"), 1, 40);
        Assert.InRange(course.Play(120, Ahead, until: () => course.IsGrounded), 20, 90);
    }

    [Fact]
    public void It_lets_go_of_a_low_ledge_without_a_slide()
    {
        using var course = new HeroCourse()
            .WithBox(new Vector3(10, 2.2f, 10), new Vector3(0, 2.2f, 10))
            .WithBox(new Vector3(10, 3, 10), new Vector3(0, 6.2f, 10.3f));
        course.Play(25, Ahead);
        Assert.InRange(course.Play(60, Ahead, Buttons.Jump, () => course.State == "Hang"), 1, 40);
        Assert.InRange(course.Play(30, buttons: Buttons.Slide, until: () => course.State == "Land"), 5, 14);
        course.Play(3);
        Assert.Equal("Land", course.State);
    }

    [Theory]
    [InlineData(60, 1, 0)]
    [InlineData(60, 0, -1)]
    [InlineData(0, 0, -1)]
    public void It_slides_where_the_stick_points_in_that_moment(int ticksOfRunning, float x, float z)
    {
        using var course = new HeroCourse();
        course.Play(ticksOfRunning, Ahead);
        course.Play(15, new Vector2(x, z), Buttons.Slide);
        Assert.Equal("Slide", course.State);
        Assert.InRange(Vector3.Dot(course.Velocity, new Vector3(x, 0, z)), 7, 10);
    }

    [Fact]
    public void A_slide_that_a_wall_ends_at_once_does_not_begin_again()
    {
        using var course = new HeroCourse().WithBox(new Vector3(10, 3, 1), new Vector3(0, 3, 2));
        course.Play(30, Ahead);
        course.Play(5, buttons: Buttons.Slide);
        Assert.Equal(int.MaxValue, course.Play(15, until: () => course.State.StartsWith("Slide")));
    }

    [Fact]
    public void A_slide_key_held_since_early_in_a_jump_counts_at_the_landing()
    {
        using var course = new HeroCourse();
        course.Play(30, Ahead);
        course.Play(12, Ahead, Buttons.Jump);
        Assert.InRange(course.Play(60, Ahead, Buttons.Slide, () => course.State == "Slide"), 20, 40);
    }

    [Fact]
    public void It_slides_further_than_it_would_run_out()
    {
        using var course = new HeroCourse();
        course.Play(30, Ahead);
        var start = course.Position.Z;
        course.Play(60, buttons: Buttons.Slide);
        Assert.InRange(course.Position.Z - start, 6, 10);
        course.Play(30);
        Assert.Equal("Idle", course.State);
    }

    [Fact]
    public void A_long_fall_ends_in_a_stagger()
    {
        using var course = new HeroCourse(8);
        course.Play(90, Ahead, until: () => course.State == "LandHard");
        course.Play(10, Ahead);
        Assert.InRange(course.Speed, 0.5f, 2.5f);
        Assert.InRange(course.Play(60, Ahead, until: () => course.Speed > 7.8f), 15, 40);
    }

    [Fact]
    public void It_foresees_when_and_how_hard_it_lands()
    {
        using var course = new HeroCourse(5, floor: false).WithBox(new Vector3(9, 1, 9), Vector3.UnitY);
        course.Play(12);
        var landing = course.World.Get<LandPredictionComponent>(course.Hero);
        var speed = 0f;
        var ticks = course.Play(
            120,
            until: () =>
            {
                speed = course.IsGrounded ? speed : -course.Velocity.Y;
                return course.IsGrounded;
            }
        );
        Assert.True(landing is { IsInJump: true, JumpIntoAbyss: false });
        Assert.Equal(ticks / 60f, landing.ExpectedTimeToLand, 0.04f);
        Assert.Equal(speed, landing.ExpectedVerticalLandingSpeed, 1f);
        Assert.Equal(1, landing.LandPoint.Y, 0.01f);

        using var abyss = new HeroCourse(5, floor: false);
        abyss.Play(12);
        landing = abyss.World.Get<LandPredictionComponent>(abyss.Hero);
        Assert.True(landing is { IsInJump: true, JumpIntoAbyss: true, ExpectedTimeToLand: float.MaxValue });
    }

    [Fact]
    public void The_same_input_leads_to_the_same_position()
    {
        Assert.Equal(Run(), Run());

        static Vector3 Run()
        {
            using var course = new HeroCourse().WithBox(new Vector3(10, 3, 4), new Vector3(0, 3, 12)).WithSlope(20, 20);
            for (var i = 0; i < 400; i++)
                course.Tick(
                    Vector2.Normalize(new Vector2(MathF.Sin(i * 0.05f) * 0.4f, 1)),
                    i % 50 < 20 ? Buttons.Jump
                        : i % 90 < 30 ? Buttons.Slide
                        : default
                );
            return course.Position;
        }
    }
}
