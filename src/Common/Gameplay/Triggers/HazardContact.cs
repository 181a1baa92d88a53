/*
 * Turns an overlap between a character and a hazard into a contact point, a push direction and a
 * hit effect. `TryFillCollisionDataAndShowHitEffect` is the entry: it lets `FillCollisionData`
 * find the point with a physics query, and `ProjectOnTarget` then moves that point onto the axis
 * or plane chosen by the rule. The effect is created through the context's command buffer, while
 * the direction goes back to the caller. The query uses the context's shared `Hits` list, so its
 * earlier contents are lost.
 */
namespace Pexa.Common.Triggers.Systems;

/// <summary>Calculates where a character touches a hazard and in which direction that pushes, and shows the effect for
/// it.</summary>
public static class HazardContact
{
    /// <summary>Returns false when a rule of the effect is unknown; then nothing is shown.</summary>
    public static bool TryFillCollisionDataAndShowHitEffect(
        Entity victim,
        Entity hazard,
        in TriggerInteractSystem.TriggerContext context,
        in CollisionEffectData effect,
        out Vector3 hitDirection
    )
    {
        hitDirection = Vector3.Zero;
        // The effect takes the hazard's place and rotation but not its size.
        var transform = context.World.Get<LocalTransform>(hazard) with { Scale = 1 };
        if (!Enum.IsDefined(effect.PositionRule) || !Enum.IsDefined(effect.RotationRule))
            return false;
        // With `ObjectRelative` the effect keeps the hazard's transform, and the method returns
        // true with a zero direction.
        if (effect.PositionRule != PositionRule.ObjectRelative)
        {
            FillCollisionData(
                victim,
                hazard,
                transform.Position,
                effect.PositionRule,
                context,
                out hitDirection,
                out transform.Position,
                out var up
            );
            if (effect.RotationRule == RotationRule.CollisionRelative)
                transform.Rotation = Rotations.Look(hitDirection, up);
        }
        context.Commands.Create(effect.HitEffect.At(transform) with { Target = hazard, Start = context.Tick });
        return true;
    }

    static void FillCollisionData(
        Entity victim,
        Entity hazard,
        Vector3 hazardLocalPosition,
        PositionRule rule,
        in TriggerInteractSystem.TriggerContext context,
        out Vector3 hitDirection,
        out Vector3 hitPosition,
        out Vector3 up
    )
    {
        var body = context.World.WorldTransform(victim);
        var collider = context.World.Get<PhysicsCollider>(victim).Value!;
        var box = collider.BoundsAt(body.Rigid, body.Scale);
        var origin = context.World.WorldTransform(hazard);
        var point = ProjectOnTarget(
            GetClosestHitPosition(hazard, box, body.Rotation, collider.Filter, context),
            origin,
            rule,
            out up
        );
        // The direction leads from the contact point to the middle of the character's box, and is
        // zero if the two coincide.
        hitDirection = (box.Center - point).NormalizeOrZero();
        // Swaps the hazard's world position for its local one: a point at x = 11 on a hazard at
        // world x = 10 and local x = 2 becomes x = 3.
        hitPosition = point - origin.Position + hazardLocalPosition;
    }

    static Vector3 GetClosestHitPosition(
        Entity hazard,
        in Aabb box,
        Quaternion rotation,
        in CollisionFilter filter,
        in TriggerInteractSystem.TriggerContext context
    )
    {
        context.Hits.Clear();
        context.Physics.OverlapBox(box.Center, rotation, box.Extents * 0.5f, filter, context.Hits);
        // The box can overlap other bodies too, so only a hit on this hazard counts. If there is
        // none, the middle of the box stands in for the contact point.
        foreach (var hit in context.Hits)
            if (hit.Entity == hazard)
                return hit.Position;
        return box.Center;
    }

    /// <summary>Projects a point onto the hazard's axis or plane that the rule names.</summary>
    public static Vector3 ProjectOnTarget(
        Vector3 position,
        in LocalTransform hazard,
        PositionRule rule,
        out Vector3 normal
    )
    {
        // The offset is split into its parts along the hazard's own axes, so the rules below
        // follow the hazard's rotation.
        var v = position - hazard.Position;
        var right = Vector3.Dot(v, hazard.Right);
        var forward = Vector3.Dot(v, hazard.Forward);
        var up = Vector3.Dot(v, hazard.Up);
        normal = hazard.Up;
        switch (rule)
        {
            case PositionRule.CollisionPointOnDominantAxisLine:
                // The axis with the largest part wins; on a tie up comes before forward, and
                // forward before right. For parts up 1, right 3 and forward -4 the normal is
                // `-Forward`, and the point lies 4 units along it.
                var (axis, along) =
                    MathF.Abs(up) >= MathF.Max(MathF.Abs(right), MathF.Abs(forward)) ? (hazard.Up, up)
                    : MathF.Abs(right) <= MathF.Abs(forward) ? (hazard.Forward, forward)
                    : (hazard.Right, right);
                normal = along < 0 ? -axis : axis;
                return hazard.Position + MathF.Abs(along) * normal;
            case PositionRule.CollisionPointOnPlaneWithNormalAxisUp:
                // Removing the part along the normal puts the point on the plane through the
                // hazard's position. `normal` is already `Up` here.
                return position - up * hazard.Up;
            case PositionRule.CollisionPointOnPlaneWithNormalAxisForward:
                normal = hazard.Forward;
                return position - forward * normal;
            case PositionRule.CollisionPointOnPlaneWithNormalAxisRight:
                normal = hazard.Right;
                return position - right * normal;
            default:
                return position;
        }
    }
}
