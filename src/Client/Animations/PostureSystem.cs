using Engine.Animation;
using Engine.Character;
using Engine.Maths;
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.Character.TargetSelection.Components;

namespace Pexa.Client.Animations;

/// <summary>Heroes lean into their turns and against their brakes, look where they want to go or at whom they are after, and put
/// their feet on the ground that is there.</summary>
[InGroup<SimulationGroup>]
[After<PredictedGroup>]
[Before<TransformGroup>]
[RunsIn(WorldKind.Presentation)]
public sealed class PostureSystem : SystemBase
{
    /// <summary>On a body: its posture so far.</summary>
    struct Balance : IComponent
    {
        /// <summary>Where the body's weight still goes; it follows the hero's velocity.</summary>
        public Vector3 Momentum;

        /// <summary>0 to 1: how much of it all applies. Who fights or lies has other things to do.</summary>
        public float Poise;
    }

    /// <summary>How fast weight, poise and head follow, a second.</summary>
    const float Follow = 8,
        Compose = 7,
        HeadTurn = 9;

    /// <summary>Degrees for each m/s² of push, and at most.</summary>
    const float Tilt = 0.45f,
        MaxAhead = 13,
        MaxSideways = 20;

    /// <summary>Degrees that a neck can do, and metres within which a rival is worth a look.</summary>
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
        var seenFromBody = Quaternion.Inverse(hero.Get<CharacterBodyRotationComponent>().Rotation);
        var goesAbout = machine.IsEnabled(LocoFeatureMask.BodyRotation);
        var slides = machine.IsEnabled(LocoFeatureMask.Sliding);
        balance.Poise += ((goesAbout ? 1 : 0) - balance.Poise) * Share(Compose);

        var push = (character.RelativeVelocity - balance.Momentum) * Follow;
        balance.Momentum += (character.RelativeVelocity - balance.Momentum) * Share(Follow);
        push = Vector3.Transform(push, seenFromBody) * (Tilt * balance.Poise * (character.IsGrounded ? 1 : 0.4f));
        var ground = character.IsGrounded ? Vector3.Transform(character.GroundHit.Normal, seenFromBody) : Vector3.UnitY;
        var lean = new Vector2(Math.Clamp(push.Z, -MaxAhead, MaxAhead), Math.Clamp(-push.X, -MaxSideways, MaxSideways));
        // Who sits on a slope is as steep as the slope; who stands on it only sets the feet.
        if (slides)
            lean += new Vector2(MathF.Atan2(ground.Z, ground.Y), -MathF.Atan2(ground.X, ground.Y)) * Euler.ToDegrees;
        posture.Lean += (lean - posture.Lean) * Share(slides ? Compose : 2 * Follow);

        posture.Ground += ((slides || !goesAbout ? Vector3.UnitY : ground) - posture.Ground) * Share(2 * Follow);
        posture.Look += (LookOf(hero, seenFromBody) * balance.Poise - posture.Look) * Share(HeadTurn);
    }

    /// <summary>Up, and to the right, in degrees.</summary>
    static Vector2 LookOf(in Row hero, Quaternion seenFromBody)
    {
        ref readonly var target = ref hero.Get<SelectedTarget>();
        if (target.HasTarget)
        {
            var way = Vector3.Transform(target.Position - hero.Get<LocalTransform>().Position, seenFromBody);
            var yaw = MathF.Atan2(way.X, way.Z) * Euler.ToDegrees;
            if (way.Length() < Interest && MathF.Abs(yaw) < 110)
                return new Vector2(
                    Math.Clamp(MathF.Atan2(way.Y, way.Horizontal().Length()) * Euler.ToDegrees, -NeckPitch, NeckPitch),
                    Math.Clamp(yaw, -NeckYaw, NeckYaw)
                );
        }
        return new Vector2(0, Math.Clamp(hero.Get<LocomotionComponent>().DirDiffInputToVelocity, -NeckYaw, NeckYaw));
    }

    float Share(float speed) => 1 - MathF.Exp(-speed * DeltaTime);
}
