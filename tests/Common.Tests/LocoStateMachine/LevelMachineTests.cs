/*
 * Builds small levels from JSON and checks that a machine moves the right parts of them. The door
 * test writes the same door in several ways, as one box, as two leaves, or nested in a slowly
 * moving parent, and expects the same behaviour from each. It judges by IsSolid, which feels for a
 * body at some x, and by Pictures, which counts what is drawn. The trap test checks who is
 * credited with a kill.
 */
using System.Numerics;
using Engine.Entities;
using Engine.Physics;
using Engine.Rendering;
using Pexa.Common.Character;
using Pexa.Common.Input;

namespace Pexa.Tests;

/// <summary>Tests machines that are written as in a level: doors and traps.</summary>
public sealed class LevelMachineTests : IDisposable
{
    /// <summary>
    /// The slot ties the machine to the part named door, which may stand elsewhere in the level.
    /// </summary>
    const string Door = """ "machine": { "Name": "door", "Slots": { "Door": "door" } } """;
    /// <summary>
    /// Moves by no more than 0.2, so a drifting door still stands where IsSolid looks for it.
    /// </summary>
    const string Drift = """ "move": { "Points": [[0, 0, 0], [0.2, 0, 0]], "Speed": 0.01 } """;
    const string Leaves = """ "parts": [{ "box": [3, 1, 1] }, { "box": [3, 2, 1], "at": [0, 1, 0] }] """;
    /// <summary>
    /// Stands at x 5 and is no part of the door, even where both share a parent, so it has to stay
    /// when the door goes.
    /// </summary>
    const string Post = """{ "box": [1, 3, 1], "at": [5, 0, 0] }""";

    readonly Arena _arena = new();

    public void Dispose() => _arena.Dispose();

    [Theory]
    [InlineData($$"""{ {{Door}} }, { "name": "door", "box": [3, 3, 1] }, {{Post}}""")]
    [InlineData($$"""{ {{Door}} }, { "name": "door", {{Leaves}} }, {{Post}}""")]
    [InlineData($$"""{ {{Door}}, {{Drift}}, "parts": [{ "name": "door", {{Leaves}} }, {{Post}}] }""")]
    [InlineData($$"""{ {{Door}} }, { {{Drift}}, "parts": [{ "name": "door", {{Leaves}} }, {{Post}}] }""")]
    [InlineData($$"""{ {{Door}} }, { {{Drift}}, "parts": [{ "name": "door", "box": [3, 3, 1] }] }, {{Post}}""")]
    [InlineData($$"""{ "machine": "door", "box": [3, 3, 1] }, {{Post}}""")]
    [InlineData($$"""{ "machine": "door", {{Drift}}, {{Leaves}} }, {{Post}}""")]
    public void A_door_goes_and_comes_back_while_its_post_stays(string parts)
    {
        _arena.Build(parts);
        _arena.Add(0, -8, 0);
        Play(30);
        var pictures = Pictures;
        Assert.Equal((true, true), (IsSolid(0), IsSolid(5)));

        Play(150);
        Assert.Equal((false, true), (IsSolid(0), IsSolid(5)));
        // One picture goes with a door of one box and two with a door of leaves. The post keeps
        // its own.
        Assert.InRange(pictures - Pictures, 1, 2);

        Play(150);
        Assert.Equal((true, true, pictures), (IsSolid(0), IsSolid(5), Pictures));
    }

    [Fact]
    public void Who_strikes_the_switch_earns_what_the_trap_does()
    {
        _arena.Build(
            """
            {
                "machine": { "Name": "trap", "Slots": { "Trap": "spikes" } },
                "box": [1, 1.5, 0.5], "hitBox": [1.2, 1.6, 0.8], "at": [0, 0, 1.1]
            },
            { "name": "spikes", "deadly": {}, "box": [3, 1, 3], "at": [8, 0, 0] }
            """
        );
        var striker = _arena.Add(0, 0, 0);
        Play(5);
        // Put onto the spikes before the blow: living through 30 ticks there shows that they do no
        // harm until the trap is set off.
        var victim = _arena.Add(8, 0, 0);
        Play(30);
        Assert.False(_arena.World.Get<Health>(victim.Entity).IsDead);

        striker.Play(Buttons.Tap);
        _arena.Tick();
        striker.Play(Buttons.Empty);
        Play(40);
        Assert.True(_arena.World.Get<Health>(victim.Entity).IsDead);
        Assert.Equal(striker.Entity, victim.Mark.Character);
    }

    int Pictures => _arena.World.Query<RenderMesh>().Count;

    /// <summary>
    /// Sweeps an upright capsule from z -3 to z 3 at the given x and tells whether it hits a body.
    /// Its radius of 0.3 keeps the door at 0 and the post at 5 apart, and triggers are ignored.
    /// </summary>
    bool IsSolid(float x) =>
        _arena
            .World.Singleton<PhysicsWorld>()
            .CastCapsule(
                new Vector3(x, 0.8f, -3),
                new Vector3(x, 2, -3),
                0.3f,
                Vector3.UnitZ,
                6,
                CollisionFilter.Default,
                QueryInteraction.IgnoreTriggers
            );

    void Play(int ticks)
    {
        while (ticks-- > 0)
            _arena.Tick();
    }
}
