using Engine.Character;

namespace Pexa.Common.Gameplay.Character;

/// <summary>Switches the view slots on or off as the character's processors asked in this tick.</summary>
public static class CharacterSetEnableLocoSlotProcessCommandHandler
{
    /// <summary>Square of the horizontal length below which a direction counts as vertical, and so gives no
    /// heading.</summary>
    const float Upright = 1e-12f;

    public static void Execute(World world, in Row row, in StateMachineContext context)
    {
        var commands = row.Buffer<SetEnableLocoSlotCommand>();
        if (commands.IsEmpty)
            return;

        ref readonly var machine = ref row.Get<LocoStateMachineComponent>();
        var direction = row.Get<KinematicCharacterBody>().RelativeVelocity.NormalizeOrZero();
        var hasHeading = direction.Horizontal().LengthSquared() > Upright;
        foreach (ref readonly var command in commands)
        {
            if (!machine.TryGetViewSlotIndex(command.SlotHash, out var index) || index >= context.Slots.Length)
                continue;
            var slot = context.Slots[index].Value;
            if (slot.IsNull)
                continue;

            row.Get<LocoViewSlotState>().SetEnableState(index, command.Enable);
            if (
                command.AlignWithCharacterVelocityVector
                && hasHeading
                && world.TryGet(slot, out LocalTransform transform)
            )
                context.CommandBuffer.Set(
                    slot,
                    transform with
                    {
                        Rotation = Quaternion.Inverse(row.Get<LocalTransform>().Rotation) * Rotations.Look(direction),
                    }
                );
        }
        commands.Clear();
    }
}
