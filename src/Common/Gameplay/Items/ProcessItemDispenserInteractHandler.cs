using Pexa.Utils;

namespace Pexa.Common.Items;

/// <summary>Lets a character with empty hands take the item that they touch.</summary>
public static class ProcessItemDispenserInteractHandler
{
    /// <param name="taken">Dispensers that gave and characters that took an item in this tick; none does so
    /// twice.</param>
    public static void Execute(
        in TriggerEvent contact,
        in TriggerInteractSystem.TriggerContext context,
        HashSet<Entity> taken
    )
    {
        var world = context.World;
        var dispenser = contact.EntityA;
        var character = contact.EntityB;
        if (
            !TriggerEventUtility.FindEntities<ItemDispenserState, ItemHandCharacter>(
                world,
                ref dispenser,
                ref character
            )
        )
            return;
        if (taken.Contains(dispenser) || taken.Contains(character))
            return;

        var offer = world.Get<ItemDispenserState>(dispenser);
        var isOffered = !offer.IsPause && offer.CurrentItem != ItemType.None;
        var isTooEarly = offer.DelayedTimeOfPickup.IsValid && !context.Tick.IsNewerThan(offer.DelayedTimeOfPickup);
        var hasEmptyHands = world.Get<ItemHandCharacter>(character).Type == ItemType.None;
        var isPrevented =
            world.TryGet(character, out ItemPickupInteractionComponent interaction) && interaction.DisableCollection;
        if (!isOffered || isTooEarly || !hasEmptyHands || isPrevented)
            return;

        var player = world.Get<PlayerLink>(character).PlayerEntity;
        taken.Add(dispenser);
        taken.Add(character);
        context.Commands.Set(
            character,
            new ItemHandCharacter
            {
                Type = offer.CurrentItem,
                Status = ItemStatus.Active,
                EquipTick = context.Tick,
                SkinId = GetPlayerSkinId(
                    context,
                    offer.SkinId,
                    context.ItemsIdByType[offer.CurrentItem.EnumValue].Id,
                    player
                ),
            }
        );
        context.Commands.Set(character, new ItemDropView());
        context.Commands.Set(character, world.Get<ItemConsumableData>(dispenser));
        context.Commands.Set(dispenser, new ItemConsumableData());
        context.Commands.Set(
            dispenser,
            new ItemDispenserState
            {
                DelayedTimeOfDestroy = offer.DelayedTimeOfDestroy,
                DestroyAfterPick = offer.DestroyAfterPick,
                SkinId = offer.SkinId,
                PrevItem = world.Has<BotTag>(player) ? ItemType.None : offer.CurrentItem,
            }
        );
    }

    /// <summary>Returns the skin of the dispenser's item if it is a special one, otherwise the skin that the player
    /// chose for this kind of item.</summary>
    static int GetPlayerSkinId(
        in TriggerInteractSystem.TriggerContext context,
        int dispenserSkin,
        int itemId,
        Entity player
    )
    {
        context.SkinsTable.TryGetItemBaseSkinID(itemId, out var baseSkin);
        if (dispenserSkin >= 0 && dispenserSkin != baseSkin)
            return dispenserSkin;
        foreach (ref var chosen in context.World.TryBuffer<PickupSkin>(player))
            if (chosen.PickupId == itemId)
                return chosen.SkinId;
        return baseSkin;
    }
}
