/*
 * Gives a loaded pickup its visual, removes it when its slot is gone, and reports its state to the
 * renderer. The three systems share MetaPickupVisualLoadComponent: the load system fills in its
 * Visual, its Parent decides when the cleanup system destroys both entities, and the observer
 * derives the status from it.
 */
using Engine.Content;
using Engine.Transforms;

namespace Pexa.Meta.CharacterRenderer;

/// <summary>Instantiates a loaded template below the entity that asked for it.</summary>
[InGroup<PickupRendererUpdateGroup>]
[After<CreateMetaPickupSystem>]
public sealed class PickupVisualsLoadSystem : SystemBase
{
    Query _loaded = null!;

    protected override void OnCreate() =>
        Require(
            _loaded = Query().All<MetaPickupVisualLoadComponent, TemplateResult, TemplateRequest>(),
            "a loaded pickup"
        );

    protected override void OnUpdate()
    {
        using var loads = _loaded.Copy();
        foreach (var load in loads)
        {
            // Without its TemplateRequest the entity no longer matches the query, so its template
            // is instantiated only once.
            World.Remove<TemplateRequest>(load);
            var visual = World.Instantiate(World.Get<TemplateResult>(load).Root);
            World.Add(visual, LocalTransform.Identity);
            World.Add(visual, new Parent(load));
            World.Get<MetaPickupVisualLoadComponent>(load).Visual = visual;
        }
    }
}

/// <summary>Removes the visuals of a slot that is gone or shows something else.</summary>
[InGroup<PickupRendererUpdateGroup>(Last = true)]
public sealed class CleanupMetaPickupSystem : SystemBase
{
    protected override void OnCreate() => Require<MetaPickupVisualLoadComponent>();

    protected override void OnUpdate()
    {
        using var commands = World.NewCommands();
        // Destruction is recorded here and played back after the loop, since the query is still
        // being walked.
        foreach (var row in Query<MetaPickupVisualLoadComponent>())
        {
            var load = row.Get<MetaPickupVisualLoadComponent>();
            if (World.Exists(load.Parent))
                continue;
            // The visual is still null if the slot went away before the template had loaded.
            if (World.Exists(load.Visual))
                commands.Destroy(load.Visual);
            commands.Destroy(row.Entity);
        }
        commands.Playback();
    }
}

[InGroup<PickupRendererUpdateGroup>(Last = true)]
public sealed class MetaPickupLoadedStatusObserverSystem : RendererObserverSystem
{
    protected override void OnCreate() => Require<PickupViewData>();

    protected override void Report(CharacterRenderer renderer)
    {
        // No load component means NotLoaded; a load without a visual yet means Loading.
        if (!World.TryGet(World.Singleton<PickupViewData>().Pickup, out MetaPickupVisualLoadComponent load))
            renderer.UpdatePickupStatus(SkinLoadedStatus.NotLoaded);
        else
            renderer.UpdatePickupStatus(World.Exists(load.Visual) ? SkinLoadedStatus.Loaded : SkinLoadedStatus.Loading);
    }
}
