using System.Numerics;
using Engine.Character;
using Engine.Entities;
using Engine.Transforms;
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.LocoStateMachine;
using Pexa.Utils.Extensions;

namespace Pexa.Common.Character;

public readonly ref partial struct CharacterAspect
{
    const int MostTouches = 16;

    /// <summary>Moves the character by one tick: the body finds its ground, the processors of its state decide on a
    /// velocity, the body moves by it.</summary>
    public void UpdateLocomotion(CharacterUpdateContext context, in WorldContext world)
    {
        // The body forgets its touches when it starts; running still has to know what it ran into. The ground does not count.
        Span<Vector3> touches = stackalloc Vector3[MostTouches];
        var count = 0;
        foreach (ref readonly var hit in CharacterHits)
            if (!hit.IsGroundedOnHit && count < MostTouches) touches[count++] = hit.Normal;

        var callbacks = new DefaultCharacterCallbacks();
        var kinematic = new KinematicCharacter(row);
        ref var body = ref kinematic.Body;
        kinematic.Initialize(context, callbacks, context.DeltaTime);
        kinematic.MoveWithParent(context, callbacks, body.WasGroundedBeforeCharacterUpdate);
        kinematic.UpdateGrounding(context, callbacks);
        if (body.LastPhysicsUpdateDeltaTime > 0)
            kinematic.Transform.Rotation *=
                Quaternion.Slerp(Quaternion.Identity, body.RotationFromParent, world.DT / body.LastPhysicsUpdateDeltaTime);

        LocoProcessorExecutor.Execute(new CharacterAspect(row, touches[..count]), world);

        body.RelativeVelocity = KinematicAndDynamicMovementData.DesiredVelocity;
        kinematic.PushGround(context, world.Gravity);
        kinematic.MoveAndDecollide(context, callbacks);
        kinematic.DetectMovingPlatform(context);
        if (StateMachine.IsEnabled(LocoFeatureMask.PullUp))
            HoldOn(kinematic, context, LedgeGrabPointComponentData.WallHit.Entity);
        if (StateMachine.IsEnabled(LocoFeatureMask.ProceduralWallRun))
            HoldOn(kinematic, context, WallCheckerComponentData.WallHitEntity);
        kinematic.UpdateParentMomentum(context);
        GroundData.GroundAngle = MathHelper.Angle(body.GroundHit.Normal, Vector3.UnitY);
    }

    /// <summary>Lets the ledge or wall that the character holds on to carry it.</summary>
    static void HoldOn(in KinematicCharacter character, CharacterUpdateContext context, Entity wall)
    {
        if (context.World.Has<LocalTransform>(wall))
            character.SetOrUpdateParent(context, wall, context.World.WorldTransform(wall).Rigid.ApplyInverse(character.Transform.Position));
    }
}
