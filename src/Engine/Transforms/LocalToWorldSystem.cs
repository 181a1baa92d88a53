using Engine.Entities;

namespace Engine.Transforms;

/// <summary>Writes the world matrix of everything that has a place.</summary>
[InGroup<TransformGroup>]
public sealed class LocalToWorldSystem : SystemBase
{
    Query free = null!, carried = null!;

    protected override void OnCreate()
    {
        free = Query().All<LocalTransform, LocalToWorld>().Absent<Parent>();
        carried = Query().All<LocalToWorld, Parent>();
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in free.Chunks)
        {
            var places = chunk.Span<LocalTransform>();
            var matrices = chunk.Span<LocalToWorld>();
            for (var i = 0; i < places.Length; i++) matrices[i].Value = places[i].ToMatrix();
        }
        foreach (var row in carried) row.Get<LocalToWorld>().Value = World.WorldMatrix(row.Entity);
    }
}
