/*
 * Turns a wheel slot in the current input into a running taunt: the slot number comes from the
 * character's input, but the wheel is a buffer on the linked player entity. A missing wheel or
 * unknown slot ends the attempt silently. PlayTaunt itself ignores the request while StartTick is
 * valid, so a taunt is not restarted here.
 */
namespace Pexa.Common.Character.Taunts;

/// <summary>Starts the taunt that the player has just picked on the wheel, if the character's state allows
/// taunts.</summary>
public static class PlayCharacterTauntHandler
{
    public static void Execute(World world, in Row row, in StateMachineContext context)
    {
        ref readonly var input = ref row.Get<CurrentInput>();
        if (
            !input.TauntSlotSelected()
            || !row.Get<LocoStateMachineComponent>().IsEnabled(LocoFeatureMask.PlayCustomization)
        )
            return;

        var player = row.Get<PlayerLink>().PlayerEntity;
        if (
            !world.Has<WheelSlot>(player)
            || !world.Buffer<WheelSlot>(player).TryGetWheelSlotData(input.Value.TauntSlot, out var slot)
        )
            return;
        TauntExtensions.PlayTaunt(
            slot.Id,
            ref row.Get<OverrideAnimationState>(),
            ref row.Get<CharacterTauntData>(),
            row.Get<LocalTransform>(),
            world.Singleton<TauntClipsAnimationsData>(),
            world.Singleton<TauntClipsData>(),
            context.WorldContext.CurrentTick,
            row.Entity,
            context.CommandBuffer
        );
    }
}
