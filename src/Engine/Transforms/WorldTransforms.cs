using System.Numerics;
using Engine.Entities;

namespace Engine.Transforms;

/// <summary>Computes transforms in the world from the current components.</summary>
public static class WorldTransforms
{
    /// <summary>The transform of an entity in the world, through all its parents. An entity without a transform is at
    /// the origin.</summary>
    public static LocalTransform WorldTransform(this World world, Entity entity)
    {
        var transform = world.TryGet(entity, out LocalTransform own) ? own : LocalTransform.Identity;
        while (world.TryGet(entity, out Parent parent) && world.Exists(parent.Value))
        {
            entity = parent.Value;
            if (world.TryGet(entity, out LocalTransform above))
                transform = above.Apply(transform);
        }
        return transform;
    }

    public static Matrix4x4 WorldMatrix(this World world, Entity entity) => world.WorldTransform(entity).ToMatrix();
}
