using System.Numerics;
using Engine.Character;
using Engine.Entities;
using Engine.Maths;
using Engine.Netcode;
using Engine.Splines;
using Engine.Transforms;
using Pexa.Common.Gameplay.MovingPlatform;
using Pexa.Common.Input;
using Pexa.Common.MovingPlatform;
using Pexa.Common.Splines.Components;

namespace Pexa.Tests;

/// <summary>Tests everything that moves heroes: platforms, lifts, ropes, and what pushes.</summary>
public sealed class MovingPlatformTests : IDisposable
{
    static readonly Vector2 Ahead = Vector2.UnitY;
    readonly Arena _arena = new(80);

    public void Dispose() => _arena.Dispose();

    [Theory]
    [InlineData(99, float.NaN, -1)]
    [InlineData(100, 0, 0)]
    [InlineData(104, 6.4f, -1)]
    [InlineData(110, 10, 1)]
    [InlineData(115, 10, -1)]
    [InlineData(125, 5, -1)]
    [InlineData(130, 0, 0)]
    [InlineData(134, 6.4f, -1)]
    public void Its_position_follows_from_the_tick(int tick, float x, int reached)
    {
        var platform = new MovingPlatform
        {
            StartMoveTick = new NetworkTick(100),
            FullTimeLoop = 30,
            WayPoints = new MovingPlatformWaypointPool(
                [Entry(0, 0, 0), Entry(10, 10, 1, 0), Entry(20, 10, 1), Entry(30, 0, 0)],
                [new MovingPlatformLinearCurve(Vector2.Zero, new(0.5f, 0.8f), Vector2.One)]
            ),
        };
        var isThere = platform.TryGetPosition(
            new NetworkTick((uint)tick),
            out var position,
            out _,
            out _,
            out _,
            out var index
        );
        Assert.Equal((!float.IsNaN(x), reached), (isThere, index));
        if (isThere)
            Assert.Equal(x, position.X, 0.001f);

        static MovingPlatformWaypointData Entry(uint tick, float x, int index, int curve = -1) =>
            new()
            {
                Tick = new NetworkTick(tick),
                Position = new(x, 0, 0),
                IndexWithoutWait = index,
                CurveSpeedIndex = curve,
            };
    }

    [Fact]
    public void It_is_stopped_and_sent_about_and_goes_on_from_there()
    {
        _arena.Build(
            """{ "move": { "Points": [[0, 9, 0], [10, 9, 0]], "Speed": 5, "Curve": [[0, 0], [1, 1]] }, "floor": [2, 2] }"""
        );
        _arena.Add(0, 0, 0);
        Play(20);
        var entity = _arena.World.SingletonEntity<MovingPlatform>();
        float X() => _arena.World.Get<LocalTransform>(entity).Position.X;

        var stopped = X();
        _arena.World.Create(new MovingPlatformPauseRequest { Target = entity, Pause = true });
        Play(30);
        var tracked = _arena.World.Get<TrackedTransform>(entity);
        Assert.Equal((stopped, tracked.CurrentFixedRateTransform.pos), (X(), tracked.PreviousFixedRateTransform.pos));
        _arena.World.Create(new MovingPlatformPauseRequest { Target = entity });
        Play(1);
        Assert.Equal(5 / 60f, MathF.Abs(X() - stopped), 0.001f);

        _arena.World.Create(
            new MovingPlatformForceMovementRequest
            {
                TargetEntity = entity,
                WaipointIndex = 1,
                Speed = 2,
            }
        );
        Play(1);
        var distance = 10 - X();
        var ticks = 0;
        for (; _arena.World.Get<MovingPlatform>(entity).IsForceMovingByAction; ticks++)
            Play(1);
        Assert.Equal((10f, MathF.Ceiling(distance / 2 * 60)), (X(), (float)ticks));
        Play(12);
        Assert.Equal(9, X(), 0.001f);
        Assert.True(_arena.World.Query<MovingPlatformForceMovement>().IsEmpty);
    }

    [Theory]
    [InlineData(0, 0, 90, 3)]
    [InlineData(0, 90, 0, 1)]
    [InlineData(-80, 22, -68, 1)]
    public void A_turn_on_the_spot_takes_its_time_whatever_the_slant(float slant, float from, float to, float seconds)
    {
        Assert.Equal(
            seconds,
            MovingPlatformForceMovementStarter.GetCurrentRotationDuration(At(from), At(to), 90),
            1e-3f
        );

        Quaternion At(float yaw) => Rotations.AboutUp(yaw) * Euler.Xyz(new Vector3(slant * Euler.ToRadians, 0, 0));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void One_that_is_held_sets_off_when_it_is_started(bool stops)
    {
        _arena.Build(
            $$"""{ "move": { "Points": [[0, 9, 0], [10, 9, 0]], "Held": true, "Stops": {{(stops ? "true" : "false")}} }, "floor": [2, 2] }"""
        );
        _arena.Add(0, 0, 0);
        Play(5);
        var entity = _arena.World.SingletonEntity<MovingPlatform>();
        _arena.World.Create(new MovingPlatformPauseRequest { Target = entity });
        Play(1);

        // Its first point counts as reached, unless that would stop it again.
        Assert.Equal(!stops, _arena.World.Get<MovingPlatform>(entity).ReachePointInThisFrame);
        Play(30);
        Assert.True(_arena.World.Get<LocalTransform>(entity).Position.X > 0.1f);
    }

    [Fact]
    public void A_speed_curve_keeps_only_the_samples_that_bend_it()
    {
        var samples = Enumerable
            .Range(0, 21)
            .Select(i => new Vector2(i / 20f, i <= 10 ? i / 50f : (i - 10) * 0.08f + 0.2f))
            .ToArray();
        var curve = MovingPlatformLinearCurve.CreateFromAnimationCurve(samples);
        Assert.Equal([samples[0], samples[10], samples[20]], curve.Values.ToArray());
        Assert.Equal(0.6f, curve.Evaluate(0.75f), 0.001f);
        Assert.Equal(0.3f, MovingPlatformLinearCurve.CreateFromAnimationCurve([]).Evaluate(0.3f), 0.001f);
    }

    [Fact]
    public void A_spline_comes_back_from_its_baked_form_as_it_was()
    {
        SplineKnot[] knots =
        [
            new(default, default, new(0, 0, 1), Quaternion.Identity),
            new(new(3, 1, 4), new(0, 0, -1), default, Rotations.AboutUp(30)),
        ];
        var matrix = Matrix4x4.CreateTranslation(5, 0, 0);
        var spline = new Spline(knots, false, matrix);
        var again = NativeSplineBlob.CreateNativeSpline(
            NativeSplineBlob.CreateNativeSplineBlobAssetRef(spline, spline.Closed, matrix)
        );
        Assert.Equal(knots, again.Knots.ToArray());
        Assert.Equal(spline.Length, again.Length);
    }

    [Fact]
    public void A_lift_takes_who_steps_on_and_comes_back_for_the_next()
    {
        _arena.Build(
            """{ "piece": "lift", "with": { "height": 5 }, "at": [0, 0, 4] }, { "box": [6, 5, 6], "at": [0, 0, 9.1] }"""
        );
        for (var turn = 0; turn < 2; turn++)
        {
            var hero = _arena.Add(0, 0, 0);
            Until(hero, () => hero.Position.Z > 4, Ahead);
            Until(hero, () => hero.Position.Y > 4.99f, default);
            Until(hero, () => hero.Position.Z > 8, Ahead);
            Assert.Equal(5, hero.Position.Y, 0.1f);
            Play(200);
        }
    }

    [Fact]
    public void A_disc_turns_with_who_stands_on_it()
    {
        _arena.Build("""{ "piece": "turntable", "with": { "speed": 90 }, "at": [0, 0.2, 0] }""");
        var hero = _arena.Add(0, 2, 0);
        _arena.World.Get<LocalTransform>(hero.Entity).Position.Y = 0.25f;
        Play(10);
        var start = hero.Position;
        Play(60);
        Assert.Equal(start.Z, hero.Position.X, 0.02f);
        Assert.Equal(start.X, -hero.Position.Z, 0.02f);
    }

    [Fact]
    public void A_rope_is_caught_in_the_air_and_let_go_at_speed()
    {
        _arena.Build("""{ "piece": "zipline", "with": { "drop": 0 } }""");
        var hero = _arena.Add(0, -3, 0);
        Until(hero, () => hero.Position.Z > -0.5f, Ahead);
        Until(hero, () => hero.State == "Rope", Ahead, Buttons.Jump);
        hero.Play(Buttons.Empty);
        Play(20);
        var start = hero.Position;
        Play(30);
        Assert.Equal(6.5f, hero.Position.Z - start.Z, 0.01f);
        Assert.Equal(1.35f, hero.Position.Y, 0.01f);
        Until(hero, () => hero.State == "Jump", default, Buttons.Jump);
        start = hero.Position;
        Play(20);
        Assert.InRange(hero.Position.Z - start.Z, 3.5f, 5);
        Assert.True(hero.Position.Y > start.Y + 1.5f);
    }

    [Fact]
    public void A_rail_is_landed_on_and_slid_along_to_its_end()
    {
        _arena.Build("""{ "piece": "rail", "with": { "drop": 0 } }""");
        var hero = _arena.Add(0, -4, 0);
        Until(hero, () => hero.Position.Z > -3, Ahead);
        Until(hero, () => hero.State == "Rail", Ahead, Buttons.Jump);
        Until(hero, () => hero.State != "Rail", default);
        Assert.InRange(hero.Position.Z, 16, 17);
        Play(10);
        Assert.True(hero.Position.Z > 17.5f);
    }

    [Fact]
    public void Who_jumps_off_a_flipper_as_it_snaps_is_not_shot_out_of_the_level()
    {
        _arena.Build("""{ "piece": "flipper" }""");
        var hero = _arena.Add(4.2f, -2.1f, 0);
        _arena.World.Get<LocalTransform>(hero.Entity).Position.Y = 1.1f;
        Play(96);
        hero.Play(Buttons.Jump);
        Play(2);
        Assert.Equal("Jump", hero.State);
        Assert.InRange(_arena.World.Get<KinematicCharacterBody>(hero.Entity).RelativeVelocity.Length(), 15, 25);
    }

    [Theory]
    [InlineData("piston", 0)]
    [InlineData("hammer", 0.3f)]
    [InlineData("sweeper", 2)]
    public void It_pushes_heroes_but_never_holds_them(string piece, float x)
    {
        _arena.Build($$"""{ "piece": "{{piece}}" }, { "box": [30, 5, 1], "at": [0, 0, 4.9] }""");
        var hero = _arena.Add(x, 1, 0);
        var start = hero.Position;
        Play(400);
        Assert.True(Vector3.Distance(start, hero.Position) > 0.5f, $"still at {hero.Position}");
        Assert.InRange(hero.Position.Z, -40, 4.4f);

        start = hero.Position;
        Until(hero, () => Vector3.Distance(start, hero.Position) > 2.5f, new Vector2(1, -0.3f));
    }

    void Play(int ticks)
    {
        while (ticks-- > 0)
            _arena.Tick();
    }

    void Until(Arena.Fighter hero, Func<bool> isSo, Vector2 stick, Buttons buttons = Buttons.Empty)
    {
        for (var tick = 0; !isSo(); tick++)
        {
            Assert.True(tick < 400, $"{hero.State} at {hero.Position}");
            hero.Play(buttons, stick);
            _arena.Tick();
        }
    }
}
