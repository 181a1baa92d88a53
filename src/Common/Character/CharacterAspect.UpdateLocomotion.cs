using Engine.Character;

namespace Pexa.Common.Character;

public readonly ref partial struct CharacterAspect
{
    const int MaxTouches = 16;

    /// <summary>Sideways, in metres a second: what snaps to and fro under a hero flings it no faster.</summary>
    const float FastestFling = 20;

    /// <summary>Moves the character by one tick: the body finds its ground, the processors of its state decide on a
    /// velocity, the body moves by it.</summary>
    public void UpdateLocomotion(CharacterUpdateContext context, in WorldContext world, in StepAndSlopeSettings steps)
    {
        // The body forgets its touches when it starts; running still has to know what stopped it. Ground and steps did not.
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
        LookPastEdge(ref body, context, ColliderInfo.Filter);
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
            HoldOn(kinematic, context, LedgeGrabPointComponentData.WallHit.Entity);
        if (StateMachine.IsEnabled(LocoFeatureMask.ProceduralWallRun))
            HoldOn(kinematic, context, WallCheckerComponentData.WallHitEntity);

        // What a lift gives a character that leaves it must outlast this tick: the next one starts from the dynamic velocity.
        // A sinking lift takes nothing off a jump.
        var own = body.RelativeVelocity;
        var carried = body.ParentVelocity;
        kinematic.UpdateParentMomentum(context);
        var given = LimitFling(body.RelativeVelocity - own);
        body.RelativeVelocity = own + given;
        KeepStoredSpeed(LimitFling(carried - body.ParentVelocity));
        if (body.ParentEntity.IsNull)
            given.Y = MathF.Max(0, given.Y);
        KinematicAndDynamicMovementData.DynamicVelocity += given;
        GroundData.GroundAngle = MathHelper.Angle(body.GroundHit.Normal, Vector3.UnitY);
    }

    /// <summary>Bounds what stepping on or off a platform changes a character's speed by. The tip of a flipper moves at 40 m/s, but only for
    /// a moment: whoever leaves it gets no more than the fastest fling, and whoever lands on it keeps their own speed.</summary>
    Vector3 LimitFling(Vector3 change)
    {
        var fling = change.Horizontal().Length();
        if (fling <= FastestFling)
            return change;
        var share = CharacterBody.ParentEntity.IsNull ? FastestFling / fling : 0;
        return change.Horizontal() * share + new Vector3(0, change.Y, 0);
    }

    /// <summary>A hit stop gives back a speed that is measured from the platform, as the character's own speed is. So it changes with the
    /// platform: a character that a rising one catches up with would otherwise get its speed twice.</summary>
    void KeepStoredSpeed(Vector3 change)
    {
        ref var stored = ref CharacterHitStopData.VelocityAtStart;
        if (stored != Vector3.Zero)
            stored += change;
    }

    /// <summary>The upward speed that a ceiling took is gone; kept, it would hold the character up there until gravity has used
    /// it up.</summary>
    void LeaveCeiling()
    {
        ref var velocity = ref KinematicAndDynamicMovementData.DynamicVelocity;
        if (velocity.Y <= 0)
            return;
        foreach (ref readonly var hit in CharacterHits)
            if (hit.Normal.Y < -0.5f)
                velocity.Y = 0;
    }

    /// <summary>On the edge of a step the capsule rests on a corner, and the direction of a corner says nothing: what counts is
    /// the floor behind it.</summary>
    static void LookPastEdge(ref KinematicCharacterBody body, CharacterUpdateContext context, in CollisionFilter filter)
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

    /// <summary>Lets the ledge or wall that the character holds on to carry it.</summary>
    static void HoldOn(in KinematicCharacter character, CharacterUpdateContext context, Entity wall)
    {
        if (context.World.Has<LocalTransform>(wall))
            character.SetOrUpdateParent(
                context,
                wall,
                context.World.WorldTransform(wall).Rigid.ApplyInverse(character.Transform.Position)
            );
    }
}
