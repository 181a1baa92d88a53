using Engine.Entities;
using Engine.Rendering;
using Engine.Transforms;
using Pexa.Common.Items;

namespace Pexa.Client.Items;

/// <summary>Draws the ribbons of swung items, and lets them fade once the swing is over.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Presentation)]
public sealed class ItemRibbonSystem : SystemBase
{
    readonly Dictionary<Entity, Trail> trails = [];
    readonly List<Entity> faded = [];
    Query swung = null!;

    protected override void OnCreate()
    {
        Require<RenderSceneLink>();
        swung = Query().All<ItemRibbon, LocalToWorld>();
    }

    protected override void OnUpdate()
    {
        var scene = World.Singleton<RenderSceneLink>().Scene;
        var now = (float)Elapsed;
        foreach (var trail in trails.Values)
            trail.Emits = false;
        foreach (var row in swung)
        {
            ref readonly var ribbon = ref row.Get<ItemRibbon>();
            if (!trails.TryGetValue(row.Entity, out var trail))
            {
                trails[row.Entity] = trail = new Trail
                {
                    Width = ribbon.Width,
                    Life = 0.22f,
                    Head = ribbon.Color,
                    Tail = ribbon.Color.WithAlpha(0),
                };
                scene.Trails.Add(trail);
            }
            trail.Emits = true;
            trail.Advance(row.Get<LocalToWorld>().Position, now);
        }
        faded.Clear();
        foreach (var (entity, trail) in trails)
        {
            if (trail.Emits)
                continue;
            trail.Advance(default, now);
            if (trail.Count == 0)
                faded.Add(entity);
        }
        foreach (var entity in faded)
            if (trails.Remove(entity, out var trail))
                scene.Trails.Remove(trail);
    }

    protected override void OnStopRunning()
    {
        if (World.TrySingleton(out RenderSceneLink link))
            foreach (var trail in trails.Values)
                link.Scene.Trails.Remove(trail);
        trails.Clear();
    }
}
