using System.Numerics;
using Engine.Entities;
using Engine.Transforms;

namespace Engine.Rendering;

/// <summary>The entity casts this spot onto what lies below it.</summary>
public struct RenderDecal(Vector3 size, Color color) : IComponent
{
    /// <summary>Width, reach downwards, length.</summary>
    public Vector3 Size = size;
    public Color Color = color;
}

/// <summary>Shows the decals of a world in its <see cref="RenderScene"/>.</summary>
[InGroup<PresentationGroup>(Last = true)]
[RunsIn(WorldKind.Presentation)]
public sealed class PresentDecalsSystem : SystemBase
{
    readonly List<Decal> shown = [];
    Query seen = null!;
    RenderScene? scene;

    protected override void OnCreate()
    {
        Require<RenderSceneLink>();
        seen = Query().All<RenderDecal, LocalToWorld>();
    }

    protected override void OnUpdate()
    {
        var wanted = World.Singleton<RenderSceneLink>().Scene;
        if (wanted != scene)
            OnStopRunning();
        scene = wanted;
        var count = 0;
        foreach (var row in seen)
        {
            if (count == shown.Count)
            {
                shown.Add(new Decal());
                scene.Decals.Add(shown[count]);
            }
            var decal = shown[count++];
            var look = row.Get<RenderDecal>();
            decal.Position = row.Get<LocalToWorld>().Position;
            decal.Size = look.Size;
            decal.Color = look.Color;
        }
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
