namespace Pexa.Common.Items.Systems;

/// <summary>Shows the item that each dispenser offers.</summary>
[InGroup<SimulationGroup>]
[After<PredictedGroup>]
[Before<TransformGroup>]
public sealed class ItemDispenserViewUpdateSystem : SystemBase
{
    Query _dispensers = null!;

    protected override void OnCreate()
    {
        Require<ItemsViewDataTable>();
        Require<ItemSkinsDataTable>();
        Require<NetworkTime>();
        Require<WorldContext>();
        Require(
            _dispensers = Query()
                .All<ItemDispenserState, ItemDispenserViewData, CleanUpBuffer, ItemDispencerAnimationViewData>(),
            nameof(ItemDispenserViewData)
        );
    }

    protected override void OnUpdate()
    {
        using var all = _dispensers.Copy();
        foreach (var dispenser in all)
            Update(dispenser, World.Get<ItemDispenserState>(dispenser));
    }

    void Update(Entity dispenser, in ItemDispenserState state)
    {
        ref var shown = ref World.Get<ItemDispenserViewData>(dispenser);
        var item = state.IsPause ? ItemType.None : state.CurrentItem;
        if (item == shown.ItemType && state.SkinId == shown.SkinId)
            return;

        World.DestroyViewEntities(shown.Entity, World.Buffer<CleanUpBuffer>(dispenser));
        if (item == ItemType.None)
        {
            shown.ItemType = item;
            shown.Entity = Entity.Null;
        }
        if (state.IsPause || !state.SpawnTick.IsValid)
            return;

        ref var animation = ref World.Get<ItemDispencerAnimationViewData>(dispenser);
        animation.Time = 0;
        animation.IsPositionSaved = false;
        shown = new ItemDispenserViewData { ItemType = item, SkinId = state.SkinId };
        if (
            item != ItemType.None
            && TryGetVisual(dispenser, animation.IsDropDispenser, item, state.SkinId, out var visual)
        )
            shown.Entity = World.AddViewEntityAndAttach(dispenser, visual, Attach(animation, item), Entity.Null);
    }

    /// <summary>Finds the visual for an item: that of the drop table or the manager if it defines one, else the first
    /// of the item's skin.</summary>
    bool TryGetVisual(Entity dispenser, bool isDrop, ItemType item, int skin, out TemplateReference visual)
    {
        visual = default;
        if (isDrop)
        {
            if (World.Singleton<ItemsViewDataTable>().TryGetOverrideItemView(item, out var index))
                visual = World.SingletonBuffer<ItemTableVisual>()[index].EntityTemplateReference;
        }
        else if (
            World.TryGet(dispenser, out ItemDispenserManagerLink link)
            && World.TryGet(link.Manager, out ItemDispenserViewOverrideComponent overrides)
            && overrides.ItemDispenserOverrideData?.ItemOverridesIndex.TryGetValue(item.EnumValue, out var index)
                == true
        )
            visual = World.Buffer<ItemViewOverride>(link.Manager)[index].EntityTemplateReference;
        if (visual.IsValid)
            return true;

        if (
            !World
                .Singleton<ItemSkinsDataTable>()
                .TryGetView(World.SingletonBuffer<ItemIdElement>(), item, ref skin, out var data)
        )
            return false;
        visual = World.SingletonBuffer<ItemSkinVisualElement>()[data.First].EntityTemplateReference;
        return true;
    }

    LocalTransform Attach(in ItemDispencerAnimationViewData animation, ItemType item)
    {
        if (!animation.IsDropDispenser)
            return animation.NeedOverridePositionAndRotation
                ? new LocalTransform(animation.Position, animation.Rotation, animation.Scale)
                : LocalTransform.Identity;
        return
            World.Singleton<ItemsViewDataTable>().TryGetItemTweenData(item, out var tween)
            && tween.EnableModelHolderTransformOverride
            ? new LocalTransform(tween.Position, tween.Rotation)
            : LocalTransform.Identity;
    }
}
