/*
 * Keeps the view of each dispenser in step with the item it offers. OnUpdate compares the item in
 * CollectablesDispenserState with ItemType in CollectablesDispenserViewData, which records what
 * was last shown, and does nothing while they agree. On a difference it destroys the old view and
 * attaches a new one from the CollectablesTableVisual buffer.
 */
using Pexa.Common.Gameplay.Collectables;
using Pexa.Common.Utils;

namespace Pexa.Client.Collectables;

/// <summary>Shows the coin, hoop or bubble that a dispenser currently offers.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Client)]
public sealed class CollectablesDispenserViewUpdateSystem : SystemBase
{
    Query _dispensers = null!;

    protected override void OnCreate()
    {
        Require<NetworkTime>();
        Require<WorldContext>();
        Require<CollectablesTableVisual>();
        Require(
            _dispensers = Query()
                .All<CollectablesDispenserState, CollectablesDispenserViewData, CleanUpBuffer>()
                .IncludeDisabled(),
            nameof(CollectablesDispenserState)
        );
    }

    protected override void OnUpdate()
    {
        // Loops over a copy, because views are destroyed and created inside the loop.
        using var dispensers = _dispensers.Copy();
        foreach (var dispenser in dispensers)
        {
            // A local copy: setting CurrentItem to None below hides the view but leaves the
            // component as it is.
            var state = World.Get<CollectablesDispenserState>(dispenser);
            // A dispenser that a state machine has switched off shows nothing.
            if (World.Has<Disabled>(dispenser))
                state.CurrentItem = CollectablesType.None;
            ref var view = ref World.Get<CollectablesDispenserViewData>(dispenser);
            if (state.CurrentItem == view.ItemType)
                continue;
            World.DestroyViewEntities(view.Entity, World.Buffer<CleanUpBuffer>(dispenser));
            if (state.CurrentItem == CollectablesType.None)
            {
                view.Entity = Entity.Null;
                view.ItemType = CollectablesType.None;
            }
            // Without a valid SpawnTick an item isn't shown yet. ItemType keeps its old value, so
            // the next update tries again.
            if (state.CurrentItem == CollectablesType.None || !state.SpawnTick.IsValid)
                continue;

            // Rows count from zero and items from one: item value 3 reads row 2.
            var visual = World
                .SingletonBuffer<CollectablesTableVisual>()[(int)state.CurrentItem - 1]
                .EntityTemplateReference;
            view.Entity = World.AddViewEntityAndAttach(
                dispenser,
                visual,
                new LocalTransform(view.Position, view.Rotation, view.Scale),
                Entity.Null
            );
            view.ItemType = state.CurrentItem;
        }
    }
}
