/*
 * Checks character movement rules without running a simulation: each test builds a preset and an
 * input by hand, calls one static function and compares the result with numbers worked out from
 * the preset. The first test is of another kind and reads the compiled body of the executor to see
 * in which order it calls its processors. Time comes from two shared constants, a tick of 1/30 s
 * and a world context that agrees with it, so a preset value per second is divided by 30 to get
 * the change in one tick.
 */
using System.Numerics;
using System.Reflection;
using Engine.Netcode;
using Pexa.Common.Character;
using Pexa.Common.Character.Checkers;
using Pexa.Common.Character.Checkers.Components;
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.LocoStateMachine;
using Pexa.Common.LocoStateMachine.Settings;
using Pexa.Utils.Animator;
using static Pexa.Common.Character.Processors.LocoProcessors.LocoProcessorExecutor.ProcessorStatus;

namespace Pexa.Tests;

/// <summary>Tests the pure functions of which the movement of characters is made.</summary>
public class ProcessorTests
{
    const float Step = 1 / 30f;

    /// <summary>
    /// Tick rate and DT say the same thing twice and must stay in agreement, since functions may
    /// use either. Tests that need a current tick make a copy by "with", so this shared one keeps
    /// its values.
    /// </summary>
    static readonly WorldContext World = new() { SimulationTickRate = 30, DT = Step };

    [Fact]
    public void Processors_run_in_the_order_that_they_ask_for()
    {
        // The calls of the list, read off its code: each names a processor as its first type argument.
        var run = typeof(LocoProcessorExecutor).GetMethod("Run", BindingFlags.NonPublic | BindingFlags.Static)!;
        // 0x28 is the IL opcode "call", and the four bytes after it are the metadata token of the
        // method called. The loop bound i + 4 keeps that token inside the array.
        var code = run.GetMethodBody()!.GetILAsByteArray()!;
        var order = new List<Type>();
        for (var i = 0; i + 4 < code.Length; i++)
            if (
                code[i] == 0x28
                && run.Module.ResolveMethod(BitConverter.ToInt32(code, i + 1))
                    is MethodInfo { IsGenericMethod: true } call
            )
            {
                order.Add(call.GetGenericArguments()[0]);
                // Steps over the token, so that its bytes are not taken for further opcodes.
                i += 4;
            }
        // Guards the loop below, which would pass without checking anything if the scan found no
        // calls. Whoever adds or removes a processor has to change this number too.
        Assert.Equal(38, order.Count);
        foreach (var (index, type) in order.Index())
        {
            // IndexOf gives -1 for a type that is not in the list, so an attribute that names a
            // processor which is never run fails here.
            foreach (var other in type.GetCustomAttribute<BeforeLocoProcessorAttribute>()?.Types ?? [])
                Assert.True(index < order.IndexOf(other), $"{type.Name} before {other.Name}");
            foreach (var other in type.GetCustomAttribute<AfterLocoProcessorAttribute>()?.Types ?? [])
                Assert.True(index > order.IndexOf(other), $"{type.Name} after {other.Name}");
        }
    }

    /// <summary>
    /// The status follows from whether the previous and the current state have the feature, and
    /// from whether the state changed. Going from 2 to 1 is a Start although both have it, while
    /// staying in 1 is an Update, or a Restart if the state was entered again. Entering state 0
    /// again gives None, because it lacks the feature.
    /// </summary>
    [Theory]
    [InlineData(1, 1, false, Update)]
    [InlineData(1, 1, true, Restart)]
    [InlineData(0, 1, false, Start)]
    [InlineData(2, 1, false, Start)] // both have it: it starts anew, without an end
    [InlineData(1, 0, false, Finish)]
    [InlineData(0, 0, true, None)]
    public void A_feature_begins_goes_on_and_ends_with_the_states_that_have_it(
        int before,
        int now,
        bool again,
        LocoProcessorExecutor.ProcessorStatus status
    )
    {
        // State 0 is without the Jump feature, states 1 and 2 have it. The numbers in the test
        // data are indices into this array.
        var machine = new LocoStateMachine
        {
            DefaultState = 0,
            Presets = new PresetContainer([]),
            States =
            [
                new LocoState(),
                new LocoState { ProcessorMask = LocoFeatureMask.Jump },
                new LocoState { ProcessorMask = LocoFeatureMask.Jump },
            ],
        };
        Assert.Equal(
            status,
            LocoProcessorExecutor.GetProcessorStatus(
                new LocoStateMachineComponent(machine)
                {
                    StateOnPreviousTick = (ushort)before,
                    CurrentState = (ushort)now,
                    TransitionToTheSameState = again,
                },
                LocoFeatureMask.Jump
            )
        );
    }

    /// <summary>
    /// Every rate in the preset is 30 m/s², which makes 1 m/s per tick. So 7.5 would become 8.5 but
    /// is held at the maximum of 8, a sideways 6 falls to 5, and without input 4 falls to 3 while
    /// 0.5 stops at 0 instead of turning negative.
    /// </summary>
    [Theory]
    [InlineData(0, 0, true, 0, 1)] // 30 m/s² from a standstill
    [InlineData(0, 7.5f, true, 0, 8)] // never past the target
    [InlineData(0, 8, true, 0, 8)]
    [InlineData(6, 8, true, 5, 8)] // what goes sideways is braked
    [InlineData(0, 4, false, 0, 3)]
    [InlineData(0, 0.5f, false, 0, 0)]
    public void Running_takes_the_velocity_towards_the_stick(float x, float z, bool run, float nextX, float nextZ)
    {
        var preset = new LocomotionPreset
        {
            RunSpeedNominalMax = 8,
            RunSpeedInDirectionToAcceleration = BlobAnimationCurve.Constant(30),
            SideUnwantedVelDeceleration = BlobAnimationCurve.Constant(30),
            DecelerationNoInput = BlobAnimationCurve.Constant(30),
        };
        // The identity rotation makes +Z the running direction, so Z is the wanted part of the
        // velocity and X the unwanted one.
        var step = new LocomotionProcessor.Step
        {
            Velocity = new Vector3(x, 0, z),
            RunDirection = Quaternion.Identity,
            Run = run,
            Deflection = 1,
            DT = Step,
        };
        var next = LocomotionProcessor.Next(step, preset, out _);
        Assert.Equal(nextX, next.X, 1e-3f);
        Assert.Equal(nextZ, next.Z, 1e-3f);
    }

    /// <summary>
    /// The angle between the input and the direction into the wall decides. At 0 degrees it is
    /// below the threshold of 20 and the runner stops. At 60 he is led along X, where 8 * sin 60
    /// would be about 6.9 m/s, but the curve caps it at 4.
    /// </summary>
    [Theory]
    [InlineData(0, 0)] // straight into the wall
    [InlineData(60, 4)] // along it, at most as fast as the curve lets it
    public void A_wall_stops_or_leads_the_runner(float turn, float speed)
    {
        // An acceleration of 300 gives 10 m/s in one tick, more than the top speed of 8, so a
        // single call reaches the target speed and the test needs no loop.
        var preset = new LocomotionPreset
        {
            RunSpeedNominalMax = 8,
            RunSpeedInDirectionToAcceleration = BlobAnimationCurve.Constant(300),
            InputDirectionToWallStopThreshold = 20,
            RunAlongWallSpeedTargetCapFromInputToWallAngle = BlobAnimationCurve.Constant(4),
        };
        var next = LocomotionProcessor.Next(
            new LocomotionProcessor.Step
            {
                RunDirection = Engine.Maths.Rotations.AboutUp(turn),
                Run = true,
                Deflection = 1,
                Wall = -Vector3.UnitZ,
                DT = Step,
            },
            preset,
            out _
        );
        Assert.Equal(speed, next.X, 1e-3f);
        Assert.Equal(0, next.Z, 1e-3f);
    }

    /// <summary>
    /// The last number is the speed factor with which the character starts away from the target.
    /// The row of zeros has no distance to cover and must still complete, without a division by
    /// zero spoiling the position.
    /// </summary>
    [Theory]
    [InlineData(0, 1, 0.5f, 0)]
    [InlineData(0.5f, -1, 0.3f, 0.1f)]
    [InlineData(0, 0, 0, 0)]
    public void A_warp_lands_on_its_point_and_never_beyond(float x, float y, float z, float speed)
    {
        var target = new Vector3(x, y, z);
        // The speeds are signed along the vertical axis, so the minimum for falling is negative.
        var preset = new WarpToPointPreset
        {
            MinWarpToLedgeSpeedHor = 3,
            MinWarpToLedgeSpeedVerRise = 4,
            MinWarpToLedgeSpeedVerFall = -4,
        };
        // Also when the character comes from the wrong side.
        var warp = new WarpComponent { WarpVelocity = WarpProcessor.StartVelocity(-target * speed, target, preset) };
        // At most 60 steps, or 2 seconds, so that a warp which never completes fails the assertion
        // below instead of hanging the test.
        for (var i = 0; i < 60 && !warp.WarpCompleted; i++)
        {
            // Taken before the step: the distance may stay the same but not grow, which rules out
            // both passing the point and first drifting the wrong way.
            var left = Vector3.Distance(warp.WarpCurrentMovement, target);
            WarpProcessor.Step(ref warp, target, -10, Step);
            Assert.True(Vector3.Distance(warp.WarpCurrentMovement, target) <= left);
        }
        Assert.True(warp.WarpCompleted);
        Assert.True(Vector3.Distance(warp.WarpCurrentMovement, target) < 0.01f);
    }

    [Theory]
    [InlineData(JumpTargetingMode.InputDirectionMirroredByWall, 0)]
    [InlineData(JumpTargetingMode.InputDirectionMirroredByWall, 30)]
    [InlineData(JumpTargetingMode.InputDirectionButMinimalWallAngle, 30)]
    [InlineData(JumpTargetingMode.WorldForwardDirection, 0)]
    [InlineData(JumpTargetingMode.RunDirectionMirroredByWall, 0)]
    public void A_jump_off_a_wall_goes_up_and_never_into_it(JumpTargetingMode mode, float turn)
    {
        var run = Engine.Maths.Rotations.AboutUp(turn);
        var wall = new WallCheckerComponent();
        // The wall's normal points along -Z, so a launch with a positive Z would go into the wall.
        WallChecker.Describe(ref wall, -Vector3.UnitZ, Vector3.UnitZ, Engine.Maths.Rotations.Forward(run));
        // In the world mode the jump velocity is straight up and has no horizontal part, which
        // would give NaN if a direction were made from it by plain normalising.
        var preset = new WallJumpPreset
        {
            JumpVelocity = mode == JumpTargetingMode.WorldForwardDirection ? Vector3.UnitY : new Vector3(0, 3, 2),
            JumpTargetingMode = mode,
            BorderlineWallAngle = 130,
            WallJumpOutMaxSpeed = 6,
            WallJumpAlongMaxSpeed = 4,
        };
        var velocity = WallJumpProcessor.Launch(Vector3.Zero, wall, run, preset);
        // One NaN or infinite component makes the squared length not finite. This is what catches
        // a bad X, which the two comparisons don't look at.
        Assert.True(
            velocity.Y >= 0 && velocity.Z <= 1e-4f && float.IsFinite(velocity.LengthSquared()),
            velocity.ToString()
        );
    }

    /// <summary>
    /// The size of the acceleration is limited to that of the speed and its sign is kept: -5 at
    /// speed 2 becomes -2, while 1 at speed -3 is small enough to stay. A value as tiny as 1e-8
    /// counts as zero.
    /// </summary>
    [Theory]
    [InlineData(2, -5, -2)]
    [InlineData(2, 1e-8f, 0)]
    [InlineData(-3, 1, 1)]
    public void A_sliding_acceleration_is_no_greater_than_the_speed(float speed, float acceleration, float result) =>
        Assert.Equal(result, SlidingProcessor.ClampAcceleration(speed, acceleration));

    /// <summary>
    /// With no time the whole angle comes in one go and the tick count is 0; the shortest way turns
    /// 270 into -90. With 0.1 s at 30 ticks per second there are 3 ticks, and the 90 degrees are
    /// shared out in steps of 45, one step fewer than there are ticks.
    /// </summary>
    [Theory]
    [InlineData(0, true, 270, -90, 0)]
    [InlineData(0, false, 270, 270, 0)]
    [InlineData(0.1f, false, 90, 45, 3)]
    public void A_hit_turns_its_victim_at_once_or_over_some_ticks(
        float time,
        bool shortest,
        float offset,
        float angle,
        int ticks
    )
    {
        // The entry is chosen by the angle of 20 passed to Get. The first ends at 10, and the
        // second begins at exactly 20, so its lower bound is included.
        HitReactionRotationData[] turns =
        [
            new() { RotationMaxAngle = 10 },
            new()
            {
                LerpTime = time,
                VectorOffset = offset,
                RotationMinAngle = 20,
                RotationMaxAngle = 360,
                UseShortestWay = shortest,
            },
        ];
        RotationAngleHelper.Result result = default;
        RotationAngleHelper.Get(World, turns, Vector3.UnitZ, Vector3.UnitZ, 20, ref result);
        Assert.Equal((angle, (uint)ticks), (result.AngleInTick, result.TickCount));
    }

    /// <summary>
    /// 0.15 s at 30 ticks per second is 4.5 ticks. A press at tick 10 is thus still valid at 14,
    /// after 4 ticks, and is cleared at 15, after 5.
    /// </summary>
    [Fact]
    public void A_press_is_remembered_for_its_time()
    {
        var press = new NetworkTick(10);
        var world = World with { CurrentTick = new NetworkTick(14) };
        GeneralInputProcessor.Remember(ref press, false, 0.15f, world);
        Assert.True(press.IsValid);
        world.CurrentTick = new NetworkTick(15);
        GeneralInputProcessor.Remember(ref press, false, 0.15f, world);
        Assert.False(press.IsValid);
    }

    [Fact]
    public void Characters_who_overlap_are_pushed_apart()
    {
        // Two characters in the same place have no direction between them, so the second argument
        // supplies it.
        Assert.Equal(new Vector3(0, 0, 0.7f), IntercharacterProcessor.Push(Vector3.Zero, Vector3.UnitZ));
        // The offset is 50 times as high as it is wide, yet the push goes up no more than
        // sideways, so nobody is thrown straight up.
        var push = IntercharacterProcessor.Push(new Vector3(0.1f, 5, 0), Vector3.UnitZ);
        Assert.Equal(push.X, push.Y, 1e-5f);
    }

    [Fact]
    public void A_fall_ends_when_it_should()
    {
        // A fall of 2 m from rest takes sqrt(2 * 2 / 9.81) = 0.6386 s and ends at -9.81 * 0.6386 =
        // -6.264 m/s.
        Assert.True(LandPrediction.CalculateLadTimeAndVelocity(2, 0, 0, -9.81f, out var time, out var speed));
        Assert.Equal((0.6386f, -6.264f), (time, speed), Near);
        // A start at 1 m/s upwards rises only 1 / (2 * 9.81), about 0.05 m, so a height of 2 m is
        // never reached and there is no time to return.
        Assert.False(LandPrediction.CalculateLadTimeAndVelocity(0, 2, 1, -9.81f, out _, out _));
    }

    /// <summary>
    /// Passed to Assert.Equal as the comparer, because its tolerance argument works on single
    /// numbers and not on tuples.
    /// </summary>
    static bool Near((float, float) a, (float, float) b) =>
        MathF.Abs(a.Item1 - b.Item1) < 1e-3f && MathF.Abs(a.Item2 - b.Item2) < 1e-3f;

    [Fact]
    public void Marks_and_stops_last_as_long_as_they_say()
    {
        // The lifetime includes its last tick: 10 + 10 = 20 still shows the mark, 21 does not.
        var mark = new HitmarkHolder { HitTick = new NetworkTick(10) };
        Assert.False(mark.IsEmpty(new NetworkTick(20), 10));
        Assert.True(mark.IsEmpty(new NetworkTick(21), 10));

        // Both ends belong to the stop, so 5 to 8 covers four ticks.
        var stop = new CharacterHitStopComponent { BeginTick = new NetworkTick(5), EndTick = new NetworkTick(8) };
        Assert.Equal(
            [false, true, true, false],
            new uint[] { 4, 5, 8, 9 }.Select(tick => stop.HasHitStop(new NetworkTick(tick)))
        );
        Assert.False(stop.TimeToPlayHitStop(stop.BeginTick));
    }
}
