/*
 * Plays a hero through the training map with a fixed script of stick and button inputs. A script
 * is a row of calls to Until, each of which holds one input until its condition is true, so their
 * order is the route itself. Until also counts the ticks and notes each state the hero passes
 * through, and Run and its test compare these at the end. The z limits are places on the map and
 * must follow it when it changes.
 */
using System.Numerics;
using Pexa.Common.Input;

namespace Pexa.Tests;

/// <summary>Plays the training course of the game from start to end by a script: every move must work where it is
/// taught.</summary>
public sealed class TrainingCourseTests : IDisposable
{
    static readonly Vector2 Ahead = Vector2.UnitY;

    readonly Arena _arena = new(level: "training");
    /// <summary>
    /// Not read-only, because the wall test puts a second hero near the walls and steers that one
    /// instead.
    /// </summary>
    Arena.Fighter _hero;
    readonly HashSet<string> _moves = [];
    int _ticks;

    // The arena has no countdown to open the barrier, so the hero starts beyond it.
    public TrainingCourseTests() => _hero = _arena.Add(0, 1.5f, 0);

    public void Dispose() => _arena.Dispose();

    [Fact]
    public void It_is_run_in_the_same_time_every_time()
    {
        using var again = new TrainingCourseTests();
        var first = Run();
        // Two arenas must agree on the ticks and on the exact end position, without tolerance, so
        // anything random or left over in the simulation shows here.
        Assert.Equal(first, again.Run());
        Assert.InRange(first.Ticks, 1200, 1800);
        // The first set is the one that must be contained; further moves may occur.
        Assert.Superset(
            new HashSet<string>
            {
                "Jump",
                "Slide",
                "WallRun",
                "WallJump",
                "Hang",
                "PullUp",
                "Rope",
                "Land",
                "LandHard",
            },
            _moves
        );
    }

    /// <summary>Newcomers hold the key ahead and jump roughly at the edge; some also hold the key towards the
    /// wall.</summary>
    [Theory]
    [InlineData(0, 0.1f, 0)]
    [InlineData(0, 1.6f, 0)]
    [InlineData(0.7f, 0.1f, 0)]
    [InlineData(-1, 0.8f, 0)]
    [InlineData(-1, 0.1f, 1)]
    [InlineData(0, 2.4f, 1)]
    [InlineData(1, 0.8f, 1)]
    public void Its_walls_forgive_a_sloppy_jump(float aside, float early, float toWall)
    {
        _hero = _arena.Add(-0.5f + aside, 43.6f, 0);
        CrossWalls(early, toWall);
    }

    /// <summary>
    /// Jumps early units before each edge: with 1.6 the first jump comes at z 46.8 and not at 48.4.
    /// The walls lie on opposite sides, so toWall pushes towards lower x at the first and towards
    /// higher x at the second.
    /// </summary>
    void CrossWalls(float early, float toWall)
    {
        Until(() => Z > 48.4f - early);
        Until(() => _hero.State == "WallRun", new(-toWall, 1), Buttons.Jump);
        Until(() => _hero.State != "WallRun");
        Until(() => IsOnGround);

        // From the second wall, only another jump leads on.
        Until(() => Z > 69.6f - early);
        Until(() => _hero.State == "WallRun", new(toWall, 1), Buttons.Jump);
        Until(() => Z > 74);
        Until(() => _hero.State != "WallRun", Ahead, Buttons.Jump);
        Until(() => IsOnGround);
    }

    (int Ticks, Vector3 End) Run()
    {
        foreach (var edge in new[] { 9.5f, 16.7f, 25.3f })
        {
            Until(() => Z > edge);
            // Holds jump until the hero has left the ground. Without this step the wait for the
            // landing would end at once, as the hero still stands.
            Until(() => !IsOnGround, Ahead, Buttons.Jump);
            Until(() => IsOnGround, Ahead, Buttons.Jump);
        }
        Until(() => Z > 34);
        Until(() => Z > 39.5f, Ahead, Buttons.Slide);

        CrossWalls(0.2f, 0);

        Until(() => _hero.Position.X < -7.8f, -Vector2.UnitX);
        Until(() => Z > 92.5f);
        Until(() => _hero.State == "Hang", Ahead, Buttons.Jump);
        Until(() => _hero.State == "Run");

        // The lift stands still until its target has been hit.
        Until(() => Z > 102.7f);
        Until(() => _hero.Position.X > -5.2f, new(0.7f, 0.7f));
        Until(() => Z > 105.8f);
        Until(() => _hero.State == "Attack", Ahead, Buttons.Tap);
        // Stands still until the blow is over, and only then goes back to the lift.
        Until(() => _hero.State != "Attack", default);
        Until(() => _hero.Position.X < -7.8f, -Vector2.UnitX);
        Until(() => Z > 107);
        // Waits without any input while the lift carries the hero up.
        Until(() => _hero.Position.Y > 9.6f, default);
        Until(() => Z > 135);
        Until(() => _hero.State == "Rope", Ahead, Buttons.Jump);
        Until(() => IsOnGround);
        Until(() => Z > 190);
        Until(() => _hero.Position.X > -6.7f, new(0.5f, 1));
        Until(() => Z > 212);
        return (_ticks, _hero.Position);
    }

    float Z => _hero.Position.Z;
    /// <summary>
    /// States such as Slide, Attack or Hang do not count as ground here, even if the hero touches
    /// it.
    /// </summary>
    bool IsOnGround => _hero.State is "Idle" or "Run" or "Land" or "LandHard";

    void Until(Func<bool> isSo) => Until(isSo, Ahead);

    /// <summary>
    /// Does nothing if the condition is already true. Otherwise it has 400 ticks; after that the
    /// test fails and tells the state and place where the hero got stuck.
    /// </summary>
    void Until(Func<bool> isSo, Vector2 stick, Buttons buttons = Buttons.Empty)
    {
        for (var left = 400; !isSo(); left--)
        {
            Assert.True(left > 0, $"{_hero.State} at {_hero.Position}");
            _hero.Play(buttons, stick);
            _arena.Tick();
            _ticks++;
            _moves.Add(_hero.State);
        }
    }
}
