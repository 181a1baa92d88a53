using Pexa.Utils;

namespace Pexa.Common.Combat;

public static class CombatExtensions
{
    /// <summary>Whether a hit on one collider of a victim is ignored. Also returns the part of the body that was hit,
    /// and the effect for the ignored hit. An entity without hit boxes can't be hit.</summary>
    public static bool IsInvincibleToHitType(
        World world,
        Entity victim,
        ColliderKey victimColliderKey,
        HitType hitType,
        out HitBoxType hitBoxType,
        out ImpactEffectActionPreset effect
    )
    {
        hitBoxType = default;
        effect = default;
        var colliders = world.TryBuffer<ColliderKeyEntityPair>(victim);
        if (!colliders.Exists)
            return true;
        var hitBoxEntity = victim;
        if (!colliders.IsEmpty && !TryGetHitBoxEntity(world, victimColliderKey, colliders, out hitBoxEntity))
            return true;
        if (!world.TryGet(hitBoxEntity, out HitBox hitBox))
            return true;
        hitBoxType = hitBox.Type;
        return world.TryGet(victim, out LocoStateMachineComponent machine)
            && IsInvincible(hitType, machine, out effect);
    }

    public static bool TryGetHitBoxEntity(
        World world,
        ColliderKey key,
        DynamicBuffer<ColliderKeyEntityPair> colliders,
        out Entity hitBoxEntity
    )
    {
        hitBoxEntity = Entity.Null;
        foreach (ref readonly var pair in colliders)
        {
            if (pair.Key != key.WholeChild)
                continue;
            hitBoxEntity = pair.Entity;
            if (world.Has<HitBox>(hitBoxEntity))
                return true;
        }
        return false;
    }

    /// <summary>Whether a character's present state ignores a kind of hit.</summary>
    public static bool IsInvincible(
        HitType hitType,
        in LocoStateMachineComponent machine,
        out ImpactEffectActionPreset effect
    )
    {
        effect = default;
        if (!machine.IsEnabled(LocoFeatureMask.HitInvincibility))
            return false;
        ref readonly var preset = ref machine.Preset<HitInvincibilityPreset>(LocoFeatureMask.HitInvincibility);
        return !System.Runtime.CompilerServices.Unsafe.IsNullRef(in preset) && preset.HasHitType(hitType, out effect);
    }

    /// <summary>Whether the ground ends ahead of a character, so that a dash should stop.</summary>
    public static bool HasBorder(
        in FrameDataAspect character,
        in WorldContext world,
        Vector3 ahead,
        float height,
        float radiusMultiplier
    ) => HasBorder(character.Transform, character.ColliderInfo, world, ahead, height, radiusMultiplier);

    /// <summary>Whether the ground ends ahead of a body.</summary>
    public static bool HasBorder(
        in LocalTransform transform,
        in ColliderInfo body,
        in WorldContext world,
        Vector3 ahead,
        float height,
        float radiusMultiplier
    )
    {
        if (MathU.IsNaN(transform.Position))
            return false;
        ref readonly var capsule = ref body.Collider;
        var center = transform.Position + new Vector3(0, capsule.Height * 0.5f, 0) + ahead;
        var toEnd = new Vector3(0, capsule.Height * 0.5f - capsule.Radius, 0);
        return !world.PhysicsWorld.CastCapsule(
            center - toEnd,
            center + toEnd,
            capsule.Radius * radiusMultiplier,
            -Vector3.UnitY,
            height,
            body.Filter,
            QueryInteraction.IgnoreTriggers
        );
    }
}
