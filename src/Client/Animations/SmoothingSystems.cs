/*
 * Prepares values that only the view needs and hands them to the animator. Two systems move a
 * stored value towards its target by the share DeltaTime times speed, one for the stick's
 * direction in flight and one for the slope. AnimatorParameterSettingSystem runs after both and
 * writes their results, with the body's turn angle, into the character's parameter buffer.
 */
using Engine.Character;
using Engine.Maths;
using Pexa.Common.Animation;
using Pexa.Common.Animation.Systems;
using Pexa.Utils.Extensions;

namespace Pexa.Client.Animations;

/// <summary>Smooths the stick's direction relative to the body, which blends the flight animations.</summary>
[InGroup<SimulationGroup>]
[After<PredictedGroup>]
[Before<AnimatorParameterSettingSystem>]
[RunsIn(WorldKind.Client)]
public sealed class FlightInputBlendParamsCalculationSystem : SystemBase
{
    protected override void OnUpdate()
    {
        foreach (var row in World.Query<CharacterBodyRotationComponent, CharacterControl, FlightInputBlendParams>())
        {
            ref readonly var control = ref row.Get<CharacterControl>();
            ref var blend = ref row.Get<FlightInputBlendParams>();
            // The stick is relative to where the player looks, so it is turned by the angle
            // between the body's yaw and the look yaw.
            var target = Turn(
                control.MoveVector,
                EngineMathExtensions.ToEuler(row.Get<CharacterBodyRotationComponent>().Rotation, RotationOrder.ZXY).Y
                    - control.LookYaw
            );
            // With speed 10 and a step of 0.02 s, a fifth of the gap closes. The product must stay
            // at 1 or below, or the value overshoots its target.
            blend.FlightSmoothedInputDir +=
                (target - blend.FlightSmoothedInputDir) * (DeltaTime * blend.AnimatorParameterSmoothingSpeedInput);
        }
    }

    static Vector2 Turn(Vector3 stick, float degrees)
    {
        var (sin, cos) = MathF.SinCos(degrees * Euler.ToRadians);
        // Stick forward (0, 1) with the body 90 degrees to the right of the view gives (-1, 0):
        // the hero moves to the body's left. The forward part ends up in Y.
        return new Vector2(stick.X * cos - stick.Z * sin, stick.Z * cos + stick.X * sin);
    }
}

/// <summary>Smooths the slope that a character runs up or down.</summary>
[InGroup<SimulationGroup>]
[After<PredictedGroup>]
[Before<AnimatorParameterSettingSystem>]
[RunsIn(WorldKind.Client)]
public sealed class GroundSlopeCalculationSystem : SystemBase
{
    protected override void OnUpdate()
    {
        foreach (var row in World.Query<CharacterGroundData, GroundSlopeSmooth>())
        {
            ref var slope = ref row.Get<GroundSlopeSmooth>();
            // From 10 towards 20, with speed 5 and a step of 0.02 s, the slope becomes 11.
            slope.Value +=
                (row.Get<CharacterGroundData>().GroundSlopeInCharacterDirection - slope.Value)
                * (DeltaTime * slope.SmoothSpeed);
        }
    }
}

/// <summary>Once a frame, sets the animator parameters that only the client's view knows.</summary>
[InGroup<SimulationGroup>]
[After<PredictedGroup>]
[Before<NonPredictedApplyAnimationParameterFromProxySystem>]
[RunsIn(WorldKind.Client)]
public sealed class AnimatorParameterSettingSystem : SystemBase
{
    Query _characters = null!;

    protected override void OnCreate() =>
        _characters = Query()
            .All<FlightInputBlendParams, GroundSlopeSmooth, CharacterBodyRotationComponent>()
            .All<SetAnimationParameter, Simulate>();

    protected override void OnUpdate()
    {
        foreach (var row in _characters)
        {
            // The local function Set writes to this row's buffer, which is why it is declared
            // inside the loop.
            var animator = row.Buffer<SetAnimationParameter>();
            var flight = row.Get<FlightInputBlendParams>().FlightSmoothedInputDir;
            Set(ViewOnlyAnimParams.Param.FlightInputOx, flight.X);
            Set(ViewOnlyAnimParams.Param.FlightInputOy, flight.Y);
            Set(ViewOnlyAnimParams.Param.RunDirectionSlopeAngle, row.Get<GroundSlopeSmooth>().Value);
            // Needs no smoothing here, as CharacterBodyRotationSystem has already limited how fast
            // it changes.
            Set(ViewOnlyAnimParams.Param.TurnAngle, row.Get<CharacterBodyRotationComponent>().TurnAngle);

            void Set(ViewOnlyAnimParams.Param param, float value) =>
                animator.SetParameterValue(ViewOnlyAnimParams.Get(param), value);
        }
    }
}
