using Engine.Entities;
using Engine.Physics;

namespace Pexa.Utils;

/// <summary>The two entities of a trigger or collision event come in either order. These put first the one that has a
/// component or buffer, and say whether there is such a one.</summary>
public static class TriggerEventUtility
{
    /// <summary>Has one of the two the first component and the other the second?</summary>
    public static bool FindEntities<TA, TB>(World world, ref Entity a, ref Entity b)
    {
        if (world.Has<TA>(a) && world.Has<TB>(b))
            return true;
        if (!world.Has<TA>(b) || !world.Has<TB>(a))
            return false;
        (a, b) = (b, a);
        return true;
    }

    public static bool FindEntity<T>(World world, ref Entity entityFromLookUp, ref Entity anotherEntity)
    {
        if (world.Has<T>(entityFromLookUp))
            return true;
        if (!world.Has<T>(anotherEntity))
            return false;
        (entityFromLookUp, anotherEntity) = (anotherEntity, entityFromLookUp);
        return true;
    }

    /// <summary>The collider keys change places with their entities.</summary>
    public static bool FindEntityAndColliderWithLookUp<T>(
        World world,
        ref Entity entityFromLookUp,
        ref Entity anotherEntity,
        ref ColliderKey colliderFromLookUp,
        ref ColliderKey anotherCollider
    )
    {
        var first = entityFromLookUp;
        if (!FindEntity<T>(world, ref entityFromLookUp, ref anotherEntity))
            return false;
        if (first != entityFromLookUp)
            (colliderFromLookUp, anotherCollider) = (anotherCollider, colliderFromLookUp);
        return true;
    }
}
