/*
 * Each pickup passes through stages that are kept in the ticks of its ItemInHandVFXView. The first
 * update that finds the slot switches it on and sets StartTick; a later one creates the effect
 * there and sets EndTick. Once the current tick is past EndTick, the slot is switched off and the
 * component removed. If the slot isn't found, nothing changes and the next update searches again.
 */
using Pexa.Common.ImpactEffects;
using Pexa.Utils.Extensions;

namespace Pexa.Client.Items;

/// <summary>Plays an effect when a character picks up an item, and enables a part of the item's visual for a
/// while.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Presentation)]
public sealed class VFXOnCharacterTakeItemSystem : SystemBase
{
    Query _views = null!;

    protected override void OnCreate()
    {
        Require<ItemsViewDataTable>();
        Require<SkinCollectEffectsStorage>();
        Require<ItemCommonDataTable>();
        Require<WorldContext>();
        _views = World.Query<ItemVisualRootHolderComponent, ItemInHandVFXView>();
    }

    protected override void OnUpdate()
    {
        ref readonly var context = ref World.Singleton<WorldContext>();
        var now = context.CurrentTick;
        using var commands = World.NewCommands();
        foreach (var row in _views)
        {
            var root = row.Get<ItemVisualRootHolderComponent>().Root;
            if (root.IsNull)
                continue;
            ref var view = ref row.Get<ItemInHandVFXView>();
            if (!view.EndTick.IsValid)
            {
                if (!TryFindSlot(view, root, out var effect, out var slot))
                    continue;
                // The slot is switched on only at the playback after the loop, so the effect waits
                // for a later update, when it can take the transform of an active slot.
                if (!view.StartTick.IsValid)
                {
                    view.StartTick = now;
                    commands.SetActive(slot, true);
                    continue;
                }
                view.StartTick = now;
                view.SlotEntity = slot;
                CreateCollectEffect(view.Character, slot, effect, commands, context);
                view.EndTick = now.Add(
                    TimeExtensions.TicksByRate(effect.CollectEffectDuration, context.SimulationTickRate)
                );
            }
            // If the duration comes to 45 ticks, an effect made at tick 100 has EndTick 145, and
            // the slot goes off in the first update at tick 146 or later.
            if (!now.IsNewerThan(view.EndTick))
                continue;
            commands.SetActive(view.SlotEntity, false);
            commands.Remove<ItemInHandVFXView>(row.Entity);
        }
        commands.Playback();
    }

    bool TryFindSlot(in ItemInHandVFXView view, Entity root, out ItemSkinsCollectEffect effect, out Entity slot)
    {
        effect = default;
        slot = Entity.Null;
        // The order matters, as each lookup needs the result of the one before: the type gives the
        // item, its hash and the skin give the effect, and the effect names the slot whose index
        // is in the root's map. On failure the effect may already be filled, but the slot is null.
        if (
            !World.Singleton<ItemCommonDataTable>().TryGetItemCommonData(view.Type, out var item)
            || !World
                .Singleton<SkinCollectEffectsStorage>()
                .TryGetImpactEffect(item.EffectOnPickingUpHash, view.SkinID, out effect)
            || !World.TryGet(root, out ItemViewSlots slots)
            || !slots.Blob.Map.TryGetValue(effect.CollectEffectSlot, out var index)
        )
            return false;
        var list = World.TryBuffer<ViewLocoSlot>(root);
        if (!list.Exists || index >= list.Length)
            return false;
        slot = list[index].Value;
        return true;
    }

    void CreateCollectEffect(
        Entity character,
        Entity slot,
        in ItemSkinsCollectEffect effect,
        CommandBuffer commands,
        in WorldContext context
    )
    {
        // The caller sets EndTick even if no effect is created here, so the slot still stays on
        // for the whole duration.
        if (effect.CollectEffect.PresetId.IsEmpty || !World.TryGet(slot, out LocalToWorld transform))
            return;
        commands.Create(
            effect.CollectEffect.At(new LocalTransform(transform.Position, transform.Rotation)) with
            {
                Target = slot,
                Start = context.CurrentTick,
                AssociatedWithEntity = character,
            }
        );
    }
}
