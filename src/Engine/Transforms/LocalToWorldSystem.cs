using System.Numerics;
using Engine.Entities;

namespace Engine.Transforms;

/// <summary>On an entity whose world matrix somebody else writes, as the blending between two ticks does. Its children
/// follow that matrix.</summary>
public struct LocalToWorldOverride : IComponent;

/// <summary>Writes the world matrix of everything that has a place.</summary>
[InGroup<TransformGroup>]
public sealed class LocalToWorldSystem : SystemBase
{
    Query free = null!,
        carried = null!;

    protected override void OnCreate()
    {
        free = Query()
            .All<LocalTransform, LocalToWorld>()
            .Absent<Parent>()
            .Absent<LocalToWorldOverride>()
            .Absent<Interpolation>();
        carried = Query().All<LocalToWorld, Parent>().Absent<LocalToWorldOverride>().Absent<Interpolation>();
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in free.Chunks)
        {
            var places = chunk.Span<LocalTransform>();
            var matrices = chunk.Span<LocalToWorld>();
            for (var i = 0; i < places.Length; i++)
                matrices[i].Value = places[i].ToMatrix();
        }
        foreach (var row in carried)
            row.Get<LocalToWorld>().Value = Under(row.Entity, row.Get<Parent>().Value);
    }

    Matrix4x4 Under(Entity entity, Entity parent)
    {
        var own = World.TryGet(entity, out LocalTransform place) ? place.ToMatrix() : Matrix4x4.Identity;
        if (!World.Exists(parent))
            return own;
        var hasParent = World.TryGet(parent, out Parent above);
        var isWritten = !hasParent || World.Has<LocalToWorldOverride>(parent) || World.Has<Interpolation>(parent);
        if (isWritten && World.TryGet(parent, out LocalToWorld written))
            return own * written.Value;
        return own * Under(parent, above.Value);
    }
}
