using System.Numerics;
using Engine.Entities;

namespace Engine.Transforms;

/// <summary>Places in the world, worked out at once from the components.</summary>
public static class WorldTransforms
{
    /// <summary>Where an entity is in the world, through all its parents. An entity without a place stands at the
    /// origin.</summary>
    public static LocalTransform WorldTransform(this World world, Entity entity)
    {
        var place = world.TryGet(entity, out LocalTransform own) ? own : LocalTransform.Identity;
        while (world.TryGet(entity, out Parent parent) && world.Exists(parent.Value))
        {
            entity = parent.Value;
            if (world.TryGet(entity, out LocalTransform above))
                place = above.Apply(place);
        }
        return place;
    }

    public static Matrix4x4 WorldMatrix(this World world, Entity entity) => world.WorldTransform(entity).ToMatrix();
}
