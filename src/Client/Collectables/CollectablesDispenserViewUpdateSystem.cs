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
        using var all = _dispensers.Copy();
        foreach (var dispenser in all)
        {
            var state = World.Get<CollectablesDispenserState>(dispenser);
            // A dispenser that a state machine has switched off shows nothing.
            if (World.Has<Disabled>(dispenser))
                state.CurrentItem = CollectablesType.None;
            ref var shown = ref World.Get<CollectablesDispenserViewData>(dispenser);
            if (state.CurrentItem == shown.ItemType)
                continue;
            World.DestroyViewEntities(shown.Entity, World.Buffer<CleanUpBuffer>(dispenser));
            if (state.CurrentItem == CollectablesType.None)
            {
                shown.Entity = Entity.Null;
                shown.ItemType = CollectablesType.None;
            }
            if (state.CurrentItem == CollectablesType.None || !state.SpawnTick.IsValid)
                continue;

            var visual = World
                .SingletonBuffer<CollectablesTableVisual>()[(int)state.CurrentItem - 1]
                .EntityTemplateReference;
            shown.Entity = World.AddViewEntityAndAttach(
                dispenser,
                visual,
                new LocalTransform(shown.Position, shown.Rotation, shown.Scale),
                Entity.Null
            );
            shown.ItemType = state.CurrentItem;
        }
    }
}
