/*
 * Turns the wanted item and skin of the single pickup slot into a load entity that carries a
 * template request and the wanted transform. OnUpdate detects a change, StartLoading creates the
 * entity, and TemplateOf picks the template. The slot then records the load entity with both ids,
 * which is how the next update knows that the work is done.
 */
using Engine.Content;
using Engine.Transforms;
using Pexa.Common.Items;

namespace Pexa.Meta.CharacterRenderer;

/// <summary>
/// Starts to load the visual that the pickup slot asks for: the one made for the menus if there is one, otherwise the
/// one that a match shows.
/// </summary>
[InGroup<PickupRendererUpdateGroup>]
public sealed class CreateMetaPickupSystem : SystemBase
{
    /// <summary>Id that stands for an item's base skin in the overrides.</summary>
    const int AnyBaseSkin = -1;

    protected override void OnCreate()
    {
        Require<ItemSkinsDataTable>();
        Require<MetaPickupVisualOverrideStorage>();
        Require<PickupViewData>();
    }

    protected override void OnUpdate()
    {
        var slot = World.SingletonEntity<PickupViewData>();
        var view = World.Get<PickupViewData>(slot);
        var wanted = World.Get<PickupSkinData>(slot);
        var isBuilt = view.SkinId == wanted.SkinId && view.PickupId == wanted.PickupId;
        if (!view.Enabled || isBuilt)
            return;
        // Cut the previous visual loose before the view is overwritten, since the slot holds the
        // reference to it used here.
        if (World.Exists(view.Pickup))
            World.Get<MetaPickupVisualLoadComponent>(view.Pickup).Parent = Entity.Null;
        // The ids are recorded even if StartLoading found no template, so the error isn't logged
        // again in every update.
        World.Set(
            slot,
            new PickupViewData
            {
                Pickup = StartLoading(slot, wanted),
                PickupId = wanted.PickupId,
                SkinId = wanted.SkinId,
            }
        );
    }

    Entity StartLoading(Entity slot, in PickupSkinData wanted)
    {
        if (TemplateOf(World, wanted.PickupId, wanted.SkinId) is not { } template)
        {
            Log.Error("There is no pickup that the menus could show.");
            return Entity.Null;
        }
        var load = World.Create(new MetaPickupVisualLoadComponent(slot, Entity.Null));
        World.Add(load, new TemplateRequest(template));
        World.Add(load, new LocalTransform(wanted.Position, wanted.Rotation, wanted.Scale));
        World.Add<LocalToWorld>(load);
        return load;
    }

    static TemplateReference? TemplateOf(World world, int item, int skin)
    {
        var table = world.Singleton<ItemSkinsDataTable>();
        var overrides = world.Singleton<MetaPickupVisualOverrideStorage>();
        // For an item 7 with base skin 3, a request for skin 3 tries the overrides (7, -1) and
        // then (7, 3); a request for skin 4 tries only (7, 4).
        var isBaseSkin = table.TryGetItemBaseSkinID(item, out var baseSkin) && baseSkin == skin;
        if (
            (isBaseSkin && overrides.TryGetPickupVisualOverride(item, AnyBaseSkin, out var index))
            || overrides.TryGetPickupVisualOverride(item, skin, out index)
        )
            return world.SingletonBuffer<MetaPickupVisualOverrideElement>()[index].EntityTemplateReference;

        // A skin without view data of its own falls back to the item's base skin.
        if (!table.TryGetItemViewData(item, skin, out var data))
            table.TryGetItemViewData(item, baseSkin, out data);
        var visuals = world.SingletonBuffer<ItemSkinVisualElement>();
        // An index past the end of the visuals gives null, which StartLoading reports as an error.
        return data.First < visuals.Length ? visuals[data.First].EntityTemplateReference : null;
    }
}
