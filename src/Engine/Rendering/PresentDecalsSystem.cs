/*
 * Keeps as many decals in the scene as there are entities with a RenderDecal and a LocalToWorld.
 * Each update writes the rows to the decals of a list in turn, adds decals when the list runs out,
 * and removes those left over at its end. A decal thus belongs to no particular entity, and
 * whatever differs between entities must be written anew in each update.
 */
using System.Numerics;
using Engine.Entities;
using Engine.Transforms;

namespace Engine.Rendering;

/// <summary>Projects a spot, such as a shadow, onto what lies below the entity.</summary>
public struct RenderDecal(Vector3 size, Color color) : IComponent
{
    /// <summary>Width, reach downwards, and length.</summary>
    public Vector3 Size = size;
    public Color Color = color;
}

/// <summary>Shows the decals of a world in its <see cref="RenderScene"/>.</summary>
[InGroup<PresentationGroup>(Last = true)]
[RunsIn(WorldKind.Presentation)]
public sealed class PresentDecalsSystem : SystemBase
{
    readonly List<Decal> shown = [];
    Query visible = null!;
    RenderScene? scene;

    protected override void OnCreate()
    {
        Require<RenderSceneLink>();
        visible = Query().All<RenderDecal, LocalToWorld>();
    }

    protected override void OnUpdate()
    {
        var wanted = World.Singleton<RenderSceneLink>().Scene;
        // Must come before the field changes, since it takes the decals out of the scene that the
        // field names.
        if (wanted != scene)
            OnStopRunning();
        scene = wanted;
        var count = 0;
        foreach (var row in visible)
        {
            if (count == shown.Count)
            {
                shown.Add(new Decal());
                scene.Decals.Add(shown[count]);
            }
            var decal = shown[count++];
            var source = row.Get<RenderDecal>();
            decal.Position = row.Get<LocalToWorld>().Position;
            decal.Size = source.Size;
            decal.Color = source.Color;
        }
        // With 5 decals and 3 rows, the last two go.
        while (shown.Count > count)
        {
            scene.Decals.Remove(shown[^1]);
            shown.RemoveAt(shown.Count - 1);
        }
    }

    protected override void OnStopRunning()
    {
        foreach (var decal in shown)
            scene?.Decals.Remove(decal);
        shown.Clear();
    }
}
