/*
 * Parents the entities of a character's shown item to skeleton bones, chosen by whether the item
 * is in active use. The item and skin come from CharacterItemViewData, the status from the hand.
 * It runs after ItemOnCharacterViewUpdateSystem and before the transforms are computed, so they
 * use the new parents. Placement is written again in each update, without a check for changes.
 */
using Pexa.Common.Items.Systems;
using Pexa.Generated;

namespace Pexa.Client.Items;

/// <summary>Attaches a held item to the bones for its use, or to those where it is stowed.</summary>
[InGroup<SimulationGroup>]
[After<PredictedGroup>]
[After<ItemOnCharacterViewUpdateSystem>]
[Before<TransformGroup>]
[RunsIn(WorldKind.Presentation)]
public sealed class ItemStatusAttachUpdateSystem : SystemBase
{
    Query _characters = null!;

    protected override void OnCreate()
    {
        Require<ItemSkinsDataTable>();
        Require<ItemSkinVisualElement>();
        _characters = Query()
            .All<ItemHandCharacter, CharacterItemViewData, CharacterViewItemsVisuals, ActualSkinData>();
    }

    protected override void OnUpdate()
    {
        using var commands = World.NewCommands();
        foreach (var row in _characters)
        {
            ref readonly var view = ref row.Get<CharacterItemViewData>();
            if (
                view.ItemType == ItemType.None
                || World.TryBuffer<BoneElement>(row.Get<ActualSkinData>().GradeEntity) is not { Exists: true } bones
            )
                continue;
            UpdateCharacterVisualItemAttach(
                row.Get<ItemHandCharacter>().Status,
                view,
                World.Buffer<CharacterViewItemsVisuals>(row.Entity),
                bones,
                commands
            );
        }
        // Played back after the loop, so that adding parents doesn't change entities while the
        // query is iterated.
        commands.Playback();
    }

    void UpdateCharacterVisualItemAttach(
        ItemStatus status,
        in CharacterItemViewData shown,
        DynamicBuffer<CharacterViewItemsVisuals> views,
        DynamicBuffer<BoneElement> bones,
        CommandBuffer commands
    )
    {
        var skins = World.Singleton<ItemSkinsDataTable>();
        // A copy, because TryGetView takes the skin by reference and may replace it, while the
        // shown data is read-only.
        var skin = shown.SkinId;
        if (!skins.TryGetView(World.SingletonBuffer<ItemIdElement>(), shown.ItemType, ref skin, out var data))
            return;
        var entries = skins.GetItemViewData(data);
        // Views and entries are paired by index, and the shorter list sets the limit: with 2 views
        // and 3 entries, the third entry is ignored.
        for (var i = 0; i < Math.Min(views.Length, entries.Length); i++)
        {
            ref readonly var entry = ref entries[i];
            var view = views[i].Entity;
            if (!World.Exists(view))
                continue;
            // Any status other than Active counts as stowed.
            var isActive = status == ItemStatus.Active;
            // The attachment and the bone below must be chosen by the same status, since the
            // offset belongs to that bone.
            commands.Set(view, isActive ? entry.ActiveAttach : entry.InactiveAttach);
            commands.Add(
                view,
                new Parent(ItemViewExtensions.GetBoneEntity(isActive ? entry.ActiveBone : entry.InactiveBone, bones))
            );
        }
    }
}
