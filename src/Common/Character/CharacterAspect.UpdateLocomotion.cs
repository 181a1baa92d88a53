using Engine.Character;

namespace Pexa.Common.Character;

public readonly ref partial struct CharacterAspect
{
    const int MaxTouches = 16;

    /// <summary>Highest horizontal speed, in metres a second, that a moving platform can give a character, however fast
    /// it snaps to and fro.</summary>
    const float MaxFlingSpeed = 20;

    /// <summary>Moves the character by one tick: it finds its ground, the processors of its state decide on a velocity,
    /// and the body moves by that velocity.</summary>
    public void UpdateLocomotion(CharacterUpdateContext context, in WorldContext world, in StepAndSlopeSettings steps)
    {
        // Starting the body's update clears its contacts, but running still has to know which walls stopped the
        // character. Contacts with ground and steps did not stop it.
        Span<Vector3> touches = stackalloc Vector3[MaxTouches];
        var count = 0;
        foreach (ref readonly var hit in CharacterHits)
            if (
                !hit.IsGroundedOnHit
                && hit.CharacterVelocityAfterHit != hit.CharacterVelocityBeforeHit
                && count < MaxTouches
            )
                touches[count++] = hit.Normal;

        var callbacks = new DefaultCharacterCallbacks(steps);
        var kinematic = new KinematicCharacter(_row);
        ref var body = ref kinematic.Body;
        kinematic.Initialize(context, callbacks, context.DeltaTime);
        kinematic.MoveWithParent(context, callbacks, body.WasGroundedBeforeCharacterUpdate);
        kinematic.UpdateGrounding(context, callbacks);
        UseNormalBehindEdge(ref body, context, ColliderInfo.Filter);
        if (body.LastPhysicsUpdateDeltaTime > 0)
            kinematic.Transform.Rotation *= Rotations.Slerp(
                Quaternion.Identity,
                body.RotationFromParent,
                world.DT / body.LastPhysicsUpdateDeltaTime
            );

        LocoProcessorExecutor.Execute(new CharacterAspect(_row, touches[..count]), world);

        body.RelativeVelocity = KinematicAndDynamicMovementData.DesiredVelocity;
        kinematic.PushGround(context, world.Gravity);
        kinematic.MoveAndDecollide(context, callbacks);
        LeaveCeiling();
        kinematic.DetectMovingPlatform(context);
        if (StateMachine.IsEnabled(LocoFeatureMask.PullUp))
            AttachTo(kinematic, context, LedgeGrabPointComponentData.WallHit.Entity);
        if (StateMachine.IsEnabled(LocoFeatureMask.ProceduralWallRun))
            AttachTo(kinematic, context, WallCheckerComponentData.WallHitEntity);

        // The speed that a character takes from a lift when leaving it must outlast this tick. The next tick starts
        // from the dynamic velocity, so it is added there. A sinking lift does not make a jump lower.
        var ownVelocity = body.RelativeVelocity;
        var platformVelocity = body.ParentVelocity;
        kinematic.UpdateParentMomentum(context);
        var gainedVelocity = LimitFling(body.RelativeVelocity - ownVelocity);
        body.RelativeVelocity = ownVelocity + gainedVelocity;
        KeepStoredSpeed(LimitFling(platformVelocity - body.ParentVelocity));
        if (body.ParentEntity.IsNull)
            gainedVelocity.Y = MathF.Max(0, gainedVelocity.Y);
        KinematicAndDynamicMovementData.DynamicVelocity += gainedVelocity;
        GroundData.GroundAngle = MathHelper.Angle(body.GroundHit.Normal, Vector3.UnitY);
    }

    /// <summary>Bounds how much stepping on or off a platform changes a character's speed. The tip of a flipper moves
    /// at 40 m/s, but only for a moment: a character that leaves it gets no more than <see cref="MaxFlingSpeed"/>, and
    /// one that lands on it keeps its own speed.</summary>
    Vector3 LimitFling(Vector3 change)
    {
        var fling = change.Horizontal().Length();
        if (fling <= MaxFlingSpeed)
            return change;
        var share = CharacterBody.ParentEntity.IsNull ? MaxFlingSpeed / fling : 0;
        return change.Horizontal() * share + new Vector3(0, change.Y, 0);
    }

    /// <summary>Adapts the speed that a hit stop will give back when the character changes platforms, because it is
    /// measured relative to the platform. A character hit by a rising platform would otherwise get the platform's speed
    /// twice.</summary>
    void KeepStoredSpeed(Vector3 change)
    {
        ref var stored = ref CharacterHitStopData.VelocityAtStart;
        if (stored != Vector3.Zero)
            stored += change;
    }

    /// <summary>Drops the upward speed when the character bumps into a ceiling. If it were kept, it would hold the
    /// character at the ceiling until gravity has used it up.</summary>
    void LeaveCeiling()
    {
        ref var velocity = ref KinematicAndDynamicMovementData.DynamicVelocity;
        if (velocity.Y <= 0)
            return;
        foreach (ref readonly var hit in CharacterHits)
            if (hit.Normal.Y < -0.5f)
                velocity.Y = 0;
    }

    /// <summary>On the edge of a step the capsule rests on a corner, whose normal says nothing about the slope. This
    /// takes the normal of the floor just behind the edge instead.</summary>
    static void UseNormalBehindEdge(
        ref KinematicCharacterBody body,
        CharacterUpdateContext context,
        in CollisionFilter filter
    )
    {
        ref var normal = ref body.GroundHit.Normal;
        if (!body.IsGrounded || normal.Y > 0.999f)
            return;
        var start = body.GroundHit.Position - normal.Horizontal().NormalizeOrZero() * 0.02f + new Vector3(0, 0.05f, 0);
        if (
            context.Physics.CastRay(
                start,
                start - new Vector3(0, 0.1f, 0),
                filter,
                out var floor,
                QueryInteraction.IgnoreTriggers
            )
            && floor.SurfaceNormal.Y > normal.Y
        )
            normal = floor.SurfaceNormal;
    }

    /// <summary>Makes the ledge or wall that the character holds on to its parent, so that a moving one carries the
    /// character along.</summary>
    static void AttachTo(in KinematicCharacter character, CharacterUpdateContext context, Entity wall)
    {
        if (context.World.Has<LocalTransform>(wall))
            character.SetOrUpdateParent(
                context,
                wall,
                context.World.WorldTransform(wall).Rigid.ApplyInverse(character.Transform.Position)
            );
    }
}
