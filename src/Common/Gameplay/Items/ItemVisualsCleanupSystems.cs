namespace Pexa.Common.Items.Systems;

/// <summary>Removes the views of items whose parent no longer exists, together with their visuals.</summary>
public abstract class ItemVisualsCleanup : SystemBase
{
    protected abstract QueryBuilder Choose(QueryBuilder views);

    Query _views = null!;

    protected override void OnCreate() =>
        Require(
            _views = Choose(Query().All<ItemVisualLoadComponent, TemplateResult>().Absent<TemplateRequest>()),
            nameof(ItemVisualLoadComponent)
        );

    protected override void OnUpdate()
    {
        using var commands = World.NewCommands();
        foreach (var row in _views)
        {
            var view = row.Get<ItemVisualLoadComponent>();
            if (World.Exists(view.Parent))
                continue;
            commands.Destroy(view.Visual);
            commands.Destroy(row.Entity);
        }
        commands.Playback();
    }
}

/// <summary>On a server, disabled views are removed too.</summary>
[InGroup<SimulationGroup>(Last = true)]
[RunsIn(WorldKind.Server)]
public sealed class ItemVisualsCleanupServerSystem : ItemVisualsCleanup
{
    protected override QueryBuilder Choose(QueryBuilder views) => views.IncludeDisabled();
}

[InGroup<PresentationGroup>(Last = true)]
[RunsIn(WorldKind.Client)]
public sealed class ItemVisualsCleanupSystem : ItemVisualsCleanup
{
    protected override QueryBuilder Choose(QueryBuilder views) => views;
}
