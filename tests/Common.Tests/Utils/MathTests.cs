/*
 * Checks the maths helpers for curves, animator ids, angles, rotations, vectors and damping
 * against worked numbers and round trips. Several operations exist in two classes, and such tests
 * run both on the same input, so that the two can't drift apart unnoticed. Angles are in degrees
 * in some helpers and radians in others, which is why Euler.ToRadians appears where rotations are
 * built. Degenerate input, such as zero vectors, NaN and opposite directions, has fixed results
 * that callers can count on.
 */
using System.Numerics;
using Engine.Content;
using Engine.Maths;
using Engine.Netcode;
using Pexa.Utils;
using Pexa.Utils.Animator;
using Pexa.Utils.Extensions;

namespace Pexa.Tests;

public class MathTests
{
    /// <summary>
    /// A key lists time, value and slopes. Flat slopes give the smooth step: at 0.25, 3 * 0.0625 -
    /// 2 * 0.015625 = 0.15625. An infinite slope makes a step, positive holding the left value and
    /// negative taking the right one at once. A time 0.0005 past a key still reads that key's
    /// value. Outside its keys the curve holds its ends, but NaN gives 0 even where the first value
    /// is 1.
    /// </summary>
    [Theory]
    [InlineData("[[0,0,1],[1,1,1]]", 0.5f, 0.5f)]
    [InlineData("[[0,0],[1,1]]", 0.3f, 0.3f)]
    [InlineData("[[0,0,0],[1,1,0]]", 0.25f, 0.15625f)]
    [InlineData("[[0,0,1],[1,1,1]]", -1, 0)]
    [InlineData("[[0,0,1],[1,1,1]]", 2, 1)]
    [InlineData("[[0,0],[1,5],[2,0]]", 1.0005f, 5)]
    [InlineData("[[0,3,0,Infinity],[1,7]]", 0.9f, 3)]
    [InlineData("[[0,3,0,-Infinity],[1,7]]", 0.1f, 7)]
    [InlineData("[{Time:0,Value:0,OutWeight:0.9},{Time:1,Value:1,InWeight:0.9}]", 0.5f, 0.5f)]
    [InlineData("[]", 4, 0)]
    [InlineData("2.5", 4, 2.5f)]
    [InlineData("[[0,1],[1,2]]", float.NaN, 0)]
    public void A_curve_joins_its_keys_and_holds_its_ends(string keys, float time, float value) =>
        Assert.Equal(value, new AuthoredJson().Parse<BlobAnimationCurve>(keys, "curve.json").Evaluate(time), 1e-6f);

    [Fact]
    public void Animator_names_values_and_ids_lead_to_each_other()
    {
        var id = CharacterAnimatorConstants.ToHash("IsGrounded");
        Assert.Equal(CharacterAnimatorValues.IsGrounded, CharacterAnimatorConstants.ToEnum(id));
        Assert.Equal(200, (int)CharacterAnimatorConstants.ToEnum("AO_Trampoline_HitReaction"));
        // An unknown id gives the Error value, yet its text is null, so callers must handle the
        // two differently.
        Assert.Equal(CharacterAnimatorValues.Error, CharacterAnimatorConstants.ToEnum(12345u));
        Assert.Null(CharacterAnimatorConstants.ToString(12345u));
        Assert.Equal(
            Engine.Animation.ParameterType.Trigger,
            CharacterAnimatorConstants.TypeFromString["Trigger_Sliding"]
        );
        Assert.Equal("Opening_ForFly", PickupsAnimatorConstants.ToString(PickupsAnimatorValues.OpeningForFly));
    }

    /// <summary>
    /// The two methods part at the half turn: DeltaAngle gives 180 for both 180 and -180, while
    /// SignedAngle turns the sign round.
    /// </summary>
    [Theory]
    [InlineData(10, 350, -20, -20)]
    [InlineData(0, 180, 180, -180)]
    [InlineData(0, -180, 180, 180)]
    [InlineData(0, 190, -170, -170)]
    public void Angles_differ_by_the_shorter_turn(float from, float to, float delta, float signed)
    {
        Assert.Equal(delta, MathHelper.DeltaAngle(from, to));
        Assert.Equal(signed, MathHelper.SignedAngle(from, to));
    }

    /// <summary>
    /// Halves go to the even number, so 2.5 moves the tick by 2 and 3.5 by 4. A negative delay
    /// moves it back.
    /// </summary>
    [Theory]
    [InlineData(2.5f, 2)]
    [InlineData(3.5f, 4)]
    [InlineData(-0.6f, -1)]
    public void A_delay_moves_a_tick_by_the_nearest_whole_number(float delay, int ticks)
    {
        var tick = new NetworkTick(10);
        MathU.AddDelay(ref tick, delay);
        Assert.Equal(ticks, tick.TicksSince(new NetworkTick(10)));
    }

    [Fact]
    public void Vectors_without_a_length_do_no_harm()
    {
        // The squared length, 1e-40, is below the smallest normal float, so the vector counts as
        // having no length instead of being blown up to a unit vector.
        Assert.Equal(Vector3.Zero, MathU.Normalize(new Vector3(1e-20f, 0, 0)));
        Assert.Equal(0, MathU.Angle(Vector3.Zero, Vector3.UnitX));
        Assert.Equal(Vector3.Zero, MathHelper.Project(Vector3.One, Vector3.Zero));
        Assert.Equal(180, MathU.Angle(Vector3.UnitX, -Vector3.UnitX), 1e-4f);
        // X and Y are 90 degrees apart, but their cross product is at right angles to the given
        // axis, so the sign and with it the result is 0.
        Assert.Equal(0, MathU.SignedAngle(Vector3.UnitX, Vector3.UnitY, Vector3.UnitX));
        Assert.Equal(0xA9D919BF, MathHelper.hash(0));
        Assert.Equal(0x2D8E9BF6u, MathHelper.hash(1));
    }

    [Fact]
    public void Every_order_of_turns_can_be_read_back()
    {
        Vector3[] turns = [new(10, 20, 30), new(-60, 45, 80), new(0, 0, 0)];
        foreach (var order in Enum.GetValues<RotationOrder>())
        {
            foreach (var turn in turns)
            {
                var back = EngineMathExtensions.ToEuler(Euler.From(turn * Euler.ToRadians, order), order);
                Assert.True((back - turn).Length() < 1e-3f, $"{order} {turn}: {back}");
            }
            // With the middle angle at 90 the first and last turns share an axis, and many angle
            // triples describe one rotation. So the rotations are compared, not the angles, and by
            // absolute dot product, because q and -q turn alike.
            var locked = Euler.From(new Vector3(90, 90, 90) * Euler.ToRadians, order);
            var same = Euler.From(EngineMathExtensions.ToEuler(locked, order) * Euler.ToRadians, order);
            Assert.True(MathF.Abs(Quaternion.Dot(locked, same)) > 0.9999f, $"{order} locked: {locked} {same}");
        }
    }

    [Theory]
    [InlineData(0, 0, 1)]
    [InlineData(0, 0, -1)]
    [InlineData(1, 0, 0)]
    [InlineData(0.6f, 0.8f, 0)]
    public void The_shortest_turn_leads_from_one_direction_to_the_other(float x, float y, float z)
    {
        var to = new Vector3(x, y, z);
        // For the opposite direction, 0, 0, -1, countless axes would do, so only where the turned
        // vector ends up is checked.
        foreach (
            var turn in new[]
            {
                MathU.FromToRotation(Vector3.UnitZ, to),
                EngineMathExtensions.FromToRotation(Vector3.UnitZ, to),
            }
        )
            Assert.True(Vector3.Distance(to, Vector3.Transform(Vector3.UnitZ, turn)) < 1e-5f, $"{turn}");
        // The tilted up vector is parallel to none of the rows, which keeps Look well defined.
        Assert.True(Vector3.Distance(to, Rotations.Look(to, new Vector3(0.1f, 1, 0.2f)).Forward()) < 1e-5f);
    }

    [Fact]
    public void A_rotation_can_be_read_and_approached()
    {
        var turn = Euler.Xyz(new Vector3(10, 20, 30) * Euler.ToRadians);
        Assert.True(Vector3.Distance(new Vector3(10, 20, 30), MathU.GetEulerAngles(turn)) < 1e-3f);
        Assert.Equal(
            0.25f,
            MathU.Angle(Quaternion.Identity, MathU.RotateTowards(Quaternion.Identity, turn, 0.25f)),
            1e-3f
        );
        // A step of 9 radians is more than the whole turn, so it must stop at the target.
        Assert.Equal(1, Quaternion.Dot(turn, MathU.RotateTowards(Quaternion.Identity, turn, 9)), 1e-6f);
        // The input lists angles in turn order: Y is 1, Z is 2 and X is 3, which reads 3, 1, 2 as
        // x, y, z.
        Assert.Equal(new Vector3(3, 1, 2), EngineMathExtensions.EulerReorderBack(new(1, 2, 3), RotationOrder.YZX));
    }

    /// <summary>
    /// The speed is the whole step, with no time factor, and only its size counts: -2 still moves 0
    /// towards 5.
    /// </summary>
    [Theory]
    [InlineData(4, 2, 5, 5)]
    [InlineData(0, -2, 5, 2)]
    [InlineData(9, 2, 5, 7)]
    public void A_value_moves_one_step_and_no_further(float value, float speed, float aim, float moved)
    {
        Assert.Equal(moved, MathU.MoveValueTo(value, speed, aim));
        Assert.Equal(moved, EngineMathExtensions.MoveValueTo(value, speed, aim));
    }

    [Theory]
    [InlineData(1.0000005f, 1)]
    [InlineData(1e-45f, 0)]
    [InlineData(0.001f, 0.001f)]
    public void Only_what_is_next_to_0_or_1_snaps_onto_it(float value, float refined) =>
        Assert.Equal(refined, MathU.RefineFloat(value));

    [Fact]
    public void Vectors_are_measured_and_projected_along_axes_and_planes()
    {
        Assert.Equal((5, 5), (MathU.lengthXY(new Vector3(3, 4, 9)), MathU.lengthYZ(new Vector3(9, 3, 4))));
        // The normal has length 5, so the projection must divide by its squared length to remove
        // just the y part.
        Assert.Equal(new Vector3(1, 0, 3), MathHelper.ProjectOnPlane(new Vector3(1, 2, 3), new Vector3(0, 5, 0)));
        Assert.Equal(
            new Vector3(3, 2, 1),
            MathU.ClosestPointOnPlane(new Plane(Vector3.UnitY, -2), new Vector3(3, 7, 1))
        );
    }

    [Fact]
    public void Angles_are_blended_by_the_shorter_turn()
    {
        // The result runs on past 350 and is not wrapped to 0, so callers may get 360 or more.
        Assert.Equal(360, MathHelper.LerpAngle(350, 10, 0.5f));
        var velocity = 0f;
        Assert.InRange(MathHelper.SmoothDampAngle(350, 10, ref velocity, 0.3f, 1000, 0.1f), 350.1f, 370);
        Assert.Equal((1, -1), (Sign(0), Sign(float.NaN)));

        static float Sign(float value) => MathHelper.EngineMathStyleZeroIsOneSign(value);
    }

    [Fact]
    public void Damped_motion_reaches_its_target_and_stays()
    {
        var (value, velocity) = (0f, 0f);
        for (var i = 0; i < 300; i++)
        {
            // The velocity is handed back by reference and must be kept between calls. 300 steps
            // of 1/60 are 5 seconds, ample for a smoothing time of 0.3, and no step may overshoot
            // 10.
            value = MathHelper.SmoothDamp(value, 10, ref velocity, 0.3f, 100, 1 / 60f);
            Assert.InRange(value, 0, 10);
        }
        Assert.Equal(10, value, 1e-3f);
        var stopped = 0f;
        // Starting on the target must neither move the value nor leave a velocity behind.
        Assert.Equal(5, MathHelper.SmoothDamp(5, 5, ref stopped, 0.3f, 100, 1 / 60f));
        Assert.Equal(0, stopped);
    }
}
