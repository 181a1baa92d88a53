/*
 * Checks how characters find a rope, ride it and leave it, on three levels. The ride is tested as
 * a plain function of the ticks since it began, the detection by running two systems once in a
 * small world, and getting on and off by playing whole scenes in an arena. The first two share the
 * knots of one straight rope, on which a position along Z is also the distance from its start.
 */
using System.Numerics;
using Engine.Entities;
using Engine.Netcode;
using Engine.Splines;
using Engine.Transforms;
using Pexa.Common;
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.Gameplay.Splines.Systems;
using Pexa.Common.Input;
using Pexa.Common.LocoStateMachine;
using Pexa.Common.Splines.Components;

namespace Pexa.Tests;

/// <summary>Tests a rope of 10 metres along +Z with characters near it.</summary>
public sealed class SplineTests : IDisposable
{
    static readonly SplineKnot[] Knots =
    [
        new(Vector3.Zero, Vector3.Zero, Vector3.UnitZ, Quaternion.Identity),
        new(new Vector3(0, 0, 10), -Vector3.UnitZ, Vector3.Zero, Quaternion.Identity),
    ];
    static readonly LocoStateMachine Machine = new()
    {
        States = [new LocoState()],
        DefaultState = 0,
        Presets = new PresetContainer([]),
    };

    /// <summary>
    /// xUnit creates a new instance of the class for each test case, so every row of data gets an
    /// empty world, and Dispose ends it.
    /// </summary>
    readonly World _world = new("LocalWorld");

    public void Dispose() => _world.Dispose();

    /// <summary>
    /// At 6 m/s and 60 ticks per second, 30 ticks make 3 m, from 5 to 8 or back to 2. A tick before
    /// the start leaves the rider at 5. After 60 ticks he would be at 11 and is held at 10, which
    /// ends the ride, but a ride that begins at time 1 does not count as over.
    /// </summary>
    [Theory]
    [InlineData(0.5f, true, 30, 8, false)]
    [InlineData(0.5f, false, 30, 2, false)]
    [InlineData(0.5f, true, -5, 5, false)]
    [InlineData(0.5f, true, 60, 10, true)]
    [InlineData(0.5f, false, 60, 0, true)]
    [InlineData(1, true, 60, 10, false)]
    public void A_ride_follows_from_the_ticks_since_it_began(float from, bool forward, int ticks, float z, bool isOver)
    {
        var start = new NetworkTick(100);
        var ride = new SplineInfoComponent
        {
            SplineTime = from,
            IsForwardMove = forward,
            StartMovingTick = start,
            Speed = 6,
            Offset = -Vector3.UnitY,
            UpdateTangent = true,
        };
        // The middle of the rope, lowered by the ride's offset of 1 m. DeltaPosition is measured
        // from here, also in the row where the ride begins at the end of the rope.
        var transform = LocalTransform.At(new Vector3(0, -1, 5));
        var rope = new Spline(Knots, false, Matrix4x4.Identity);
        CharacterSplineMovingSystem.Ride(ref ride, ref transform, rope, start.Add(ticks), 1 / 60f);
        Assert.Equal(0, Vector3.Distance(new Vector3(0, -1, z), transform.Position), 0.01f);
        Assert.Equal(isOver, ride.OnSplineEdge);
        Assert.Equal(isOver ? 0 : z - 5, ride.DeltaPosition.Z, 0.01f);
        if (!isOver)
            Assert.Equal(forward ? 1 : -1, transform.Forward.Z, 0.001f);
    }

    /// <summary>
    /// Within 0.2 of an end the rope leads away from that end, whichever way the character faces,
    /// unless it is one-way and always leads forward. In the middle the facing decides the
    /// direction, but since one may get on only in the zones, the distance stays at the maximum of
    /// 20 instead of the real 3.
    /// </summary>
    [Theory]
    [InlineData(1, -1, false, true, 3)]
    [InlineData(9, 1, false, false, 3)]
    [InlineData(9, 1, true, true, 3)]
    [InlineData(5, 1, false, true, 20)]
    [InlineData(5, -1, false, false, 20)]
    public void Near_its_ends_a_rope_leads_away_from_them(
        float z,
        int facing,
        bool isOneWay,
        bool forward,
        float distance
    )
    {
        _world.Create(new ConstantSingleton { MaxDispanceToSpline = 20 });
        var rope = _world.Create(
            new SplineBlobAssetComponent
            {
                Spline = new NativeSplineBlob(Knots, false, Matrix4x4.Identity),
                StartZone = 0.2f,
                EndZone = 0.8f,
                StartZoneAttachOnly = true,
                IsOneWay = isOneWay,
            }
        );
        var hero = _world.Create(
            new LocalTransform(new Vector3(3, 0, z), Quaternion.CreateFromYawPitchRoll(facing > 0 ? 0 : MathF.PI, 0, 0))
        );
        _world.Add<SplineInfoComponent>(hero);
        _world.Add<WarpComponent>(hero);
        _world.Add(hero, new LocoStateMachineComponent(Machine));
        _world.AddSystems([typeof(SplineInitializationSystem), typeof(CharacterSplineDetectionSystem)]);
        // Both systems are run by hand, once each, with initialization first, so the result
        // doesn't depend on how a world orders its updates.
        _world.System<SplineInitializationSystem>().UpdateNow();
        _world.System<CharacterSplineDetectionSystem>().UpdateNow();

        var found = _world.Get<SplineInfoComponent>(hero);
        Assert.Equal((rope, forward), (found.Spline, found.IsForwardMove));
        Assert.Equal(distance, found.DistanceToClosedSpline, 0.01f);
        // The destination is the way from the character to the rope in world axes. In the
        // character's own axes it would be +3 for those who are turned round.
        Assert.Equal(
            0,
            Vector3.Distance(new Vector3(-3, 0, 0), _world.Get<WarpComponent>(hero).WarpDestination),
            0.05f
        );
    }

    [Fact]
    public void Nobody_gets_on_where_a_rail_ends()
    {
        using var arena = new Arena();
        arena.Build("""{ "piece": "rail", "at": [0, 1.5, -10] }""");
        var hero = arena.Add(0, 6.3f, 0);
        // Lifts him to the height of the rail, so that he drops past its end and has a chance to
        // catch it.
        arena.World.Set(hero.Entity, LocalTransform.At(hero.Position + new Vector3(0, 1.5f, 0)));
        for (var i = 0; i < 90; i++)
            arena.Tick();
        Assert.Equal("Idle", hero.State);
    }

    /// <summary>The pull to the rope can lead past the last point where one gets on. The nearest ride is then the
    /// rail.</summary>
    [Theory]
    [InlineData(8, 1)]
    [InlineData(15.7f, -1)]
    [InlineData(17, -1)]
    public void Who_jumps_at_the_lower_end_of_a_rope_comes_down_under_it(float z, int direction)
    {
        using var arena = new Arena(length: 60);
        arena.Build("""{ "piece": "zipline", "at": [0, 2.6, -12.5], "with": { "length": 25, "drop": 2.6 } }""");
        arena.Build("""{ "piece": "rail", "at": [9.4, 2.6, -13], "with": { "length": 26, "drop": 2.6 } }""");
        var hero = arena.Add(0, z, direction > 0 ? 0 : 180);
        var caught = false;
        for (var tick = 0; tick < 90; tick++)
        {
            // The distance run so far, positive in both directions. Jump is held for a stretch of
            // half a metre, since no tick is sure to fall on one exact spot.
            var way = (hero.Position.Z - z) * direction;
            hero.Play(way is > 3 and < 3.5f ? Buttons.Jump : 0, Vector2.UnitY * direction);
            arena.Tick();
            // The catch lasts only for some of the ticks, so it has to be noted when it happens.
            caught |= hero.State == "RopeCatch";
            // The rail lies 9.4 m to the side, so any pull towards it would show up in X at once.
            Assert.Equal(0, hero.Position.X, 0.1f);
        }
        Assert.True(caught);
        // The stick is still held at the end, so a character who has landed and is free again
        // runs.
        Assert.Equal("Run", hero.State);
    }
}
