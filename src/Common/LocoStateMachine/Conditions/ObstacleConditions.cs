using Engine.Character;
using Pexa.Utils;

namespace Pexa.Common.LocoStateMachine.Conditions;

/// <summary>Whether the character ran head on into something that is not a character, near the middle of the
/// character's height. Both the distance from the middle and the angle are compared with the preset.</summary>
public struct HitDeltaFromCenterNotWithCharacter
    : ICondition<
        HitDeltaFromCenterNotWithCharacter,
        ColliderInfo,
        DynamicBuffer<CharacterHit>,
        CharacterWallHitComponent,
        LocalTransform,
        WallCheckerComponent,
        LocoStateMachineComponent,
        KinematicCharacterBody
    >
{
    public static bool Check(
        in ColliderInfo collider,
        in DynamicBuffer<CharacterHit> hits,
        in CharacterWallHitComponent touched,
        in LocalTransform transform,
        in WallCheckerComponent wall,
        in LocoStateMachineComponent machine,
        in KinematicCharacterBody body,
        in ConditionValue value,
        in WorldContext world
    )
    {
        if (!value.TryGetValue(machine.StateMachine.StaticMemory, out HitDeltaPreset preset))
            return false;
        var center = transform.Position + collider.Collider.Center;
        var height = new ConditionValue(preset.Delta, value.Type);
        var angle = new ConditionValue(preset.MaxAngle, value.Type);

        var touchedWall = false;
        for (var i = 0; i < hits.Length; i++)
        {
            ref readonly var hit = ref hits[i];
            if (
                height.Compare(MathF.Abs(center.Y - hit.Position.Y))
                && (touched.BiteIndex & 1 << i) == 0
                && angle.Compare(MathHelper.Angle(hit.Normal, -hit.CharacterVelocityBeforeHit))
            )
                return true;
            touchedWall |= hit.Entity == wall.WallHitEntity;
        }

        // If the contacts above included the wall, it has been checked already. Otherwise the wall may be just ahead.
        if (touchedWall || !wall.WallExist || !(wall.DistanceToWall < preset.MaxDistanceToWall))
            return false;
        var headOn = angle.Compare(MathHelper.Angle(wall.WallNormal, -body.RelativeVelocity));
        var above = center.Y - wall.WallPoint.Y;
        return headOn
            && (
                height.Compare(MathF.Abs(above))
                || ReachesMiddle(center, above, preset, collider, wall, world.PhysicsWorld)
            );
    }

    /// <summary>Whether a wall reaches up or down to near the middle of the character, even if the known point of the
    /// wall is far from it.</summary>
    static bool ReachesMiddle(
        Vector3 center,
        float above,
        in HitDeltaPreset preset,
        in ColliderInfo collider,
        in WallCheckerComponent wall,
        PhysicsWorld physics
    )
    {
        var side = MathU.Sign(center.Y);
        var start = center with { Y = center.Y + (MathU.Sign(above) == side ? -side : side) * preset.Delta };
        var end = start - wall.WallNormal * (preset.MaxDistanceToWall + collider.Collider.Radius);
        return physics.CastRay(start, end, collider.CharacterCollisionFilter, out var hit)
            && hit.Entity == wall.WallHitEntity;
    }
}
