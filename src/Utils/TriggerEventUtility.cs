using Engine.Entities;
using Engine.Physics;

namespace Pexa.Utils;

/// <summary>Sorts the two entities of a trigger or collision event, which come in any order. The entity with a given
/// component or buffer is put first. The methods return whether there is one.</summary>
public static class TriggerEventUtility
{
    /// <summary>Returns whether one entity has the first component and the other entity has the second.</summary>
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

    /// <summary>Like <see cref="FindEntity{T}"/>, but also swaps the collider keys if the entities are
    /// swapped.</summary>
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
