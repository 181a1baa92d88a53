/*
 * Keeps one trail for each swung entity, both in _trails and in the render scene, so the two must
 * be added to and removed from together. Each update first marks all trails as not emitting, then
 * revives those whose entity still has an ItemRibbon. The others fade and are dropped once empty.
 */
namespace Pexa.Client.Items;

/// <summary>Draws ribbons behind items that are swung, and lets them fade after the swing.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Presentation)]
public sealed class ItemRibbonSystem : SystemBase
{
    readonly Dictionary<Entity, Trail> _trails = [];
    readonly List<Entity> _faded = [];
    Query _swung = null!;

    protected override void OnCreate()
    {
        Require<RenderSceneLink>();
        _swung = Query().All<ItemRibbon, LocalToWorld>();
    }

    protected override void OnUpdate()
    {
        var scene = World.Singleton<RenderSceneLink>().Scene;
        var now = (float)Elapsed;
        foreach (var trail in _trails.Values)
            trail.Emits = false;
        foreach (var row in _swung)
        {
            ref readonly var ribbon = ref row.Get<ItemRibbon>();
            // An entity that is swung again before its trail has faded goes on with the same
            // trail, including the width and color from its creation.
            if (!_trails.TryGetValue(row.Entity, out var trail))
            {
                _trails[row.Entity] = trail = new Trail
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
        _faded.Clear();
        foreach (var (entity, trail) in _trails)
        {
            if (trail.Emits)
                continue;
            // Still advanced without a swing, so that its old points can run out and Count reaches
            // 0.
            trail.Advance(default, now);
            if (trail.Count == 0)
                _faded.Add(entity);
        }
        foreach (var entity in _faded)
            if (_trails.Remove(entity, out var trail))
                scene.Trails.Remove(trail);
    }

    protected override void OnStopRunning()
    {
        // The scene link may be gone by now. The dictionary is cleared in either case.
        if (World.TrySingleton(out RenderSceneLink link))
            foreach (var trail in _trails.Values)
                link.Scene.Trails.Remove(trail);
        _trails.Clear();
    }
}
