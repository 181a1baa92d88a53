using Engine.Animation;
using Engine.Character;
using Engine.Maths;
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.Character.TargetSelection.Components;

namespace Pexa.Client.Animations;

/// <summary>Lets heroes lean into turns and against braking, look at their target or where they want to go, and set
/// their feet on sloping ground.</summary>
[InGroup<SimulationGroup>]
[After<PredictedGroup>]
[Before<TransformGroup>]
[RunsIn(WorldKind.Presentation)]
public sealed class PostureSystem : SystemBase
{
    /// <summary>Part of a body: the state from which its posture is smoothed.</summary>
    struct Balance : IComponent
    {
        /// <summary>Velocity in which the body's weight still moves; it follows the velocity of the hero.</summary>
        public Vector3 Momentum;

        /// <summary>How much of the posture applies, from 0 to 1. It fades out while a hero fights or lies.</summary>
        public float Poise;
    }

    /// <summary>Rates, per second, at which weight, poise and head follow.</summary>
    const float Follow = 8,
        Compose = 7,
        HeadTurn = 9;

    /// <summary>Degrees of lean for each m/s² of acceleration, and the largest lean forwards and sideways.</summary>
    const float Tilt = 0.45f,
        MaxAhead = 13,
        MaxSideways = 20;

    /// <summary>Largest turn of the head in degrees, and the metres within which a hero looks at their
    /// target.</summary>
    const float NeckYaw = 62,
        NeckPitch = 30,
        Interest = 9;

    Query _heroes = null!,
        _upright = null!;

    protected override void OnCreate()
    {
        _upright = Query().All<SkinnedBody>().Absent<Posture>();
        Require(
            _heroes = Query()
                .All<
                    ActualSkinData,
                    CharacterBodyRotationComponent,
                    KinematicCharacterBody,
                    LocoStateMachineComponent
                >()
                .All<SelectedTarget, LocomotionComponent, LocalTransform>(),
            "a character"
        );
    }

    protected override void OnUpdate()
    {
        if (!_upright.IsEmpty)
        {
            using var found = _upright.Copy();
            foreach (var body in found)
            {
                World.Add(body, new Posture());
                World.Add<Balance>(body);
            }
        }
        foreach (var hero in _heroes)
        {
            var body = hero.Get<ActualSkinData>().GradeEntity;
            if (World.Has<Balance>(body))
                Pose(hero, ref World.Get<Posture>(body), ref World.Get<Balance>(body));
        }
    }

    void Pose(in Row hero, ref Posture posture, ref Balance balance)
    {
        ref readonly var character = ref hero.Get<KinematicCharacterBody>();
        ref readonly var machine = ref hero.Get<LocoStateMachineComponent>();
        var worldToBody = Quaternion.Inverse(hero.Get<CharacterBodyRotationComponent>().Rotation);
        var movesFreely = machine.IsEnabled(LocoFeatureMask.BodyRotation);
        var slides = machine.IsEnabled(LocoFeatureMask.Sliding);
        balance.Poise += ((movesFreely ? 1 : 0) - balance.Poise) * Share(Compose);

        var push = (character.RelativeVelocity - balance.Momentum) * Follow;
        balance.Momentum += (character.RelativeVelocity - balance.Momentum) * Share(Follow);
        push = Vector3.Transform(push, worldToBody) * (Tilt * balance.Poise * (character.IsGrounded ? 1 : 0.4f));
        var ground = character.IsGrounded ? Vector3.Transform(character.GroundHit.Normal, worldToBody) : Vector3.UnitY;
        var lean = new Vector2(Math.Clamp(push.Z, -MaxAhead, MaxAhead), Math.Clamp(-push.X, -MaxSideways, MaxSideways));
        // A hero who slides leans like the slope. A hero who stands on it only adapts the feet.
        if (slides)
            lean += new Vector2(MathF.Atan2(ground.Z, ground.Y), -MathF.Atan2(ground.X, ground.Y)) * Euler.ToDegrees;
        posture.Lean += (lean - posture.Lean) * Share(slides ? Compose : 2 * Follow);

        posture.Ground += ((slides || !movesFreely ? Vector3.UnitY : ground) - posture.Ground) * Share(2 * Follow);
        posture.Look += (LookAngles(hero, worldToBody) * balance.Poise - posture.Look) * Share(HeadTurn);
    }

    /// <summary>Returns where the hero looks, in degrees upwards and to the right.</summary>
    static Vector2 LookAngles(in Row hero, Quaternion worldToBody)
    {
        ref readonly var target = ref hero.Get<SelectedTarget>();
        if (target.HasTarget)
        {
            var toTarget = Vector3.Transform(target.Position - hero.Get<LocalTransform>().Position, worldToBody);
            var yaw = MathF.Atan2(toTarget.X, toTarget.Z) * Euler.ToDegrees;
            if (toTarget.Length() < Interest && MathF.Abs(yaw) < 110)
                return new Vector2(
                    Math.Clamp(
                        MathF.Atan2(toTarget.Y, toTarget.Horizontal().Length()) * Euler.ToDegrees,
                        -NeckPitch,
                        NeckPitch
                    ),
                    Math.Clamp(yaw, -NeckYaw, NeckYaw)
                );
        }
        return new Vector2(0, Math.Clamp(hero.Get<LocomotionComponent>().DirDiffInputToVelocity, -NeckYaw, NeckYaw));
    }

    float Share(float speed) => 1 - MathF.Exp(-speed * DeltaTime);
}
