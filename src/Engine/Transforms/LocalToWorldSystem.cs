/*
 * Fills each LocalToWorld that neither an override nor interpolation owns. Entities without a
 * Parent are done first, straight from their LocalTransform. Attached entities follow, and
 * MatrixOf climbs their ancestors until it meets a matrix that is already final.
 */
using System.Numerics;
using Engine.Entities;

namespace Engine.Transforms;

/// <summary>Marks an entity whose world matrix another system writes. Its children follow that matrix.</summary>
public struct LocalToWorldOverride : IComponent;

/// <summary>Computes the world matrices of all entities with a transform.</summary>
[InGroup<TransformGroup>]
public sealed class LocalToWorldSystem : SystemBase
{
    Query withoutParent = null!,
        withParent = null!;

    protected override void OnCreate()
    {
        withoutParent = Query()
            .All<LocalTransform, LocalToWorld>()
            .Absent<Parent>()
            .Absent<LocalToWorldOverride>()
            .Absent<Interpolation>();
        withParent = Query().All<LocalToWorld, Parent>().Absent<LocalToWorldOverride>().Absent<Interpolation>();
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in withoutParent.Chunks)
        {
            var transforms = chunk.Span<LocalTransform>();
            var matrices = chunk.Span<LocalToWorld>();
            for (var i = 0; i < transforms.Length; i++)
                matrices[i].Value = transforms[i].ToMatrix();
        }
        foreach (var row in withParent)
            row.Get<LocalToWorld>().Value = MatrixOf(row.Entity, row.Get<Parent>().Value);
    }

    Matrix4x4 MatrixOf(Entity entity, Entity parent)
    {
        // An entity without a LocalTransform sits exactly on its parent. If the parent no longer
        // exists, the local matrix serves as the world matrix.
        var local = World.TryGet(entity, out LocalTransform transform) ? transform.ToMatrix() : Matrix4x4.Identity;
        if (!World.Exists(parent))
            return local;
        var hasParent = World.TryGet(parent, out Parent grandparent);
        // A stored matrix is used only from a root, an override or an interpolated parent. Another
        // attached parent may come later in the loop and still hold last frame's matrix, so it is
        // computed again.
        var isWritten = !hasParent || World.Has<LocalToWorldOverride>(parent) || World.Has<Interpolation>(parent);
        if (isWritten && World.TryGet(parent, out LocalToWorld written))
            return local * written.Value;
        return local * MatrixOf(parent, grandparent.Value);
    }
}
