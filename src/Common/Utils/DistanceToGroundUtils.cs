/*
 * Measures the free fall below a character by casting its capsule straight down. The preset scales
 * the capsule's radius and, as a multiple of its height, the length of the cast.
 */
namespace Pexa.Common.Utils;

public static class DistanceToGroundUtils
{
    /// <summary>Returns how far a capsule can fall: 0 on the ground, infinite if there is nothing below within
    /// range.</summary>
    public static float CheckDistanceToGround(
        in DistanceToGroundPreset preset,
        PhysicsWorld physics,
        bool isGrounded,
        in ColliderInfo collider,
        Vector3 position
    )
    {
        if (isGrounded)
            return 0;
        ref readonly var capsule = ref collider.Collider;
        var reach = capsule.Height * preset.CapsuleCastDistanceMlt;
        // The fraction is the part of the reach that is free: a reach of 4 and a fraction of 0.25
        // give 1.
        return physics.CastCapsule(
            capsule.Vertex0 + position,
            capsule.Vertex1 + position,
            capsule.Radius * preset.CapsuleRadiusMlt,
            -Vector3.UnitY,
            reach,
            collider.Filter,
            out var hit,
            QueryInteraction.IgnoreTriggers
        )
            ? hit.Fraction * reach
            : float.PositiveInfinity;
    }
}
