/*
 * Notices a lost item by comparing the hand with ItemDropView, where each character's last held
 * item is remembered. When the hand turns empty, an effect is created at each bone that the item's
 * skin used, and the memory is cleared so that it plays once. The system runs before
 * ImpactEffectPresentationSystem.
 */
using Pexa.Generated;

namespace Pexa.Client.Items;

/// <summary>Plays an effect at the bones that held an item when the character loses it.</summary>
[InGroup<PresentationGroup>]
[Before<ImpactEffectPresentationSystem>]
[RunsIn(WorldKind.Presentation)]
public sealed class ItemDropViewSystem : SystemBase
{
    Query _characters = null!;

    protected override void OnCreate()
    {
        Require<WorldContext>();
        Require<ItemCommonDataTable>();
        Require<ItemSkinsDataTable>();
        Require<ItemIdElement>();
        _characters = Query().All<ItemHandCharacter, ActualSkinData, ItemDropView>();
    }

    protected override void OnUpdate()
    {
        using var commands = World.NewCommands();
        foreach (var row in _characters)
        {
            ref readonly var hand = ref row.Get<ItemHandCharacter>();
            ref var last = ref row.Get<ItemDropView>();
            // While something is held, the memory just follows the hand. A direct change from one
            // item to another therefore overwrites it and plays nothing.
            if (hand.Type != ItemType.None)
            {
                last.Type = hand.Type;
                last.SkinID = hand.SkinId;
                last.Status = hand.Status;
            }
            else if (last.Type != ItemType.None)
            {
                // Has to come before the type is cleared: the item is passed by reference and
                // looked up by that type.
                PlayDropItemEffects(last, row.Get<ActualSkinData>().GradeEntity, row.Entity, commands);
                last.Type = ItemType.None;
                last.Status = hand.Status;
            }
        }
        commands.Playback();
    }

    void PlayDropItemEffects(in ItemDropView lost, Entity grade, Entity character, CommandBuffer commands)
    {
        if (!World.Singleton<ItemCommonDataTable>().TryGetItemCommonData(lost.Type, out var item))
            return;
        var preset = lost.IsHardDrop ? item.DropEffect : item.DisappearEffectOnVisuals;
        var skins = World.Singleton<ItemSkinsDataTable>();
        // Nothing is played without a preset, without the bones of the character's skin grade, or
        // without view data for the item's skin.
        if (
            preset.PresetId.IsEmpty
            || World.TryBuffer<BoneElement>(grade) is not { Exists: true } bones
            || !skins.HasItemViewData(
                World.SingletonBuffer<ItemIdElement>()[lost.Type.EnumValue].Id,
                lost.SkinID,
                out var data
            )
        )
            return;
        // The component can be present but disabled, so both are checked. Only the local player's
        // own character gets the sound.
        var isOwn = World.Has<OwnedLocally>(character) && World.IsEnabled<OwnedLocally>(character);
        foreach (ref readonly var entry in skins.GetItemViewData(data).AsSpan())
        {
            // The status is the one from the last update with the item in hand, so a stowed item
            // plays its effect where it was stowed.
            var bone = ItemViewExtensions.GetBoneEntity(
                lost.Status == ItemStatus.Active ? entry.ActiveBone : entry.InactiveBone,
                bones
            );
            // A bone without a transform is skipped, and the remaining entries still get their
            // effects.
            if (!World.TryGet(bone, out LocalToWorld transform))
                continue;
            commands.Create(
                preset.At(new LocalTransform(transform.Position, transform.Rotation)) with
                {
                    Target = bone,
                    Start = World.Singleton<WorldContext>().CurrentTick,
                    IgnoreSound = !isOwn,
                }
            );
        }
    }
}
