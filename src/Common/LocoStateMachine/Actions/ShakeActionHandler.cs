/*
 * Starts a shake by writing its preset and ticks into the character's shake components. The
 * action's preset only names a shake by hash; the shake itself comes from the shared preset
 * storage. If that shake has a world impulse, a separate entity is also created through the
 * command buffer to carry it.
 */
namespace Pexa.Common.LocoStateMachine.Actions;

/// <summary>Shakes the character and their player's camera, and all cameras nearby if the preset says so. It replaces a
/// shake that is still running.</summary>
public struct ShakeActionHandler
    : IActionHandlerWithPreset<
        ShakeActionHandler,
        CharacterCameraShakeComponent,
        CharacterShakeComponent,
        LocalTransform,
        ShakePreset
    >
{
    public static void Execute(
        ref CharacterCameraShakeComponent camera,
        ref CharacterShakeComponent body,
        ref LocalTransform transform,
        in ShakePreset preset,
        in StateMachineContext context
    )
    {
        ref readonly var world = ref context.WorldContext;
        ref readonly var shakes = ref context.Singletons.ShakePresetStorageSingleton;
        // Checked before anything is written, so an unknown hash leaves a running shake untouched.
        if (shakes.Data == null || !shakes.HasItem(preset.Hash, out var index))
        {
            world.Log($"Cant find shake preset with hash {(int)preset.Hash}");
            return;
        }

        ref readonly var shake = ref shakes.GetPreset(index);
        var begin = world.TickIn(preset.ActionHandlerDelay);
        // Counted from the delayed begin, so a delay moves the shake without shortening it.
        var end = world.TickAfter(begin, shake.Duration);
        body = new CharacterShakeComponent { BeginTick = begin, PresetID = preset.Hash };
        // The epicenter is the position at this moment, even if the shake begins later.
        camera = new CharacterCameraShakeComponent
        {
            BeginTick = begin,
            EndTick = end,
            ShakePresetID = preset.Hash,
            EpicenterPosition = transform.Position,
        };
        if (!shake.EnableWorldImpulse)
            return;

        var impulse = context.CommandBuffer.Instantiate(shakes.WorldImpulseEntity);
        // Places the impulse where the character is now; Source below records who caused it.
        context.CommandBuffer.Set(impulse, transform);
        context.CommandBuffer.Set(
            impulse,
            new WorldImpulse
            {
                BeginTick = begin,
                EndTick = end,
                ShakePresetID = preset.Hash,
                Source = context.TargetEntity,
            }
        );
    }
}
