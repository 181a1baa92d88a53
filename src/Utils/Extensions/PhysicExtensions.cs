using System.Numerics;
using Engine.Physics;

namespace Pexa.Utils.Extensions;

public static class PhysicExtensions
{
    /// <summary>Creates a filter that collides with the given categories, whatever category the caller has.</summary>
    public static CollisionFilter ToFilter(this uint collisionWith) => new(uint.MaxValue, collisionWith);

    /// <inheritdoc cref="ToFilter(uint)"/>
    public static CollisionFilter ToFilter(this PhysicsCategoryTags tags) => tags.Value.ToFilter();

    /// <summary>Casts a character's capsule through the world and appends all hits. The capsule is always
    /// upright.</summary>
    public static bool CapsuleCastExtension(
        this in CapsuleGeometry collider,
        PhysicsWorld physics,
        Vector3 basePosition,
        Vector3 offset,
        List<ColliderCastHit> hits,
        Vector3 direction,
        float distance,
        in CollisionFilter layer,
        QueryInteraction queryInteraction,
        float radiusModification
    )
    {
        var center = collider.Center + basePosition + offset;
        var half = new Vector3(0, collider.Height * 0.5f - collider.Radius, 0);
        return physics.CastCapsule(
            center - half,
            center + half,
            collider.Radius * radiusModification,
            direction,
            distance,
            layer,
            hits,
            queryInteraction
        );
    }
}
