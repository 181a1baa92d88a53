/*
 * Turns the character's speed into commands that switch its effect slots on and off. In each tick
 * Update first queues switching off for effect slots that the preset does not name, then one
 * command per effect of the preset, enabled or not as Holds decides. OnFinish runs the same
 * clean-up with an empty list, so all effect slots go off. Nothing is switched here directly: the
 * commands go into the character's buffer.
 */
namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Switches on those visual effects of the state whose conditions the character's speed meets.</summary>
public readonly struct PlayFXInStateProcessor : ILocoProcessor<LocoSMVisualEffectsPreset>
{
    public static LocoFeatureMask Mask => LocoFeatureMask.PlayEffectInState;

    public static void Update(CharacterAspect character, in WorldContext world, in LocoSMVisualEffectsPreset preset)
    {
        SwitchOffAllBut(preset.IntervalEffectsBlobArray, character);
        var velocity = character.CharacterBody.RelativeVelocity;
        // An effect whose conditions fail still gets a command, with Enable false; otherwise it
        // would stay on after the speed has changed.
        foreach (ref readonly var effect in preset.IntervalEffectsBlobArray.AsSpan())
            character.SetEnableLocoSlotCommands.Add(
                new SetEnableLocoSlotCommand
                {
                    SlotHash = effect.SlotHash,
                    Enable = Holds(effect.Conditions, velocity),
                    AlignWithCharacterVelocityVector = effect.AlignWithCharacterVelocityVector,
                }
            );
    }

    public static void OnFinish(CharacterAspect character, in WorldContext world) =>
        SwitchOffAllBut(default, character);

    static void SwitchOffAllBut(ReadOnlySpan<VisualEffectDataBlob> effects, CharacterAspect character)
    {
        foreach (ref readonly var slot in character.Slots.Span)
        {
            // Slots of other types belong to other code and are left alone.
            if ((slot.Type & SlotType.Effect) == 0)
                continue;
            var used = false;
            foreach (ref readonly var effect in effects)
                used |= effect.SlotHash == slot.Hash;
            // Enable is not set and so is false, which makes this a command to switch off.
            if (!used)
                character.SetEnableLocoSlotCommands.Add(new SetEnableLocoSlotCommand { SlotHash = slot.Hash });
        }
    }

    public static bool Holds(ReadOnlySpan<LocoSMVisualEffectCondition> conditions, Vector3 velocity)
    {
        // All conditions must hold; an effect without conditions is on for the whole state.
        foreach (ref readonly var condition in conditions)
        {
            // Vertical speed keeps its sign, the others are lengths: velocity (3, -4, 0) gives 3,
            // -4 and 5. An interval for falling therefore needs negative limits.
            var speed = condition.VisualEffectConditionType switch
            {
                VisualEffectConditionType.HorizontalSpeed => velocity.Horizontal().Length(),
                VisualEffectConditionType.VerticalSpeed => velocity.Y,
                VisualEffectConditionType.VelocityMagnitude => velocity.Length(),
                var other => throw new ArgumentOutOfRangeException(nameof(conditions), other, "Not a kind of speed."),
            };
            if (!condition.SpeedInterval.SoftContains(speed))
                return false;
        }
        return true;
    }
}
