/*
 * While a hit stop plays, each call takes NullifySpeedForDuration from its preset. The call at
 * EndTick allows movement again, returns the stored velocity and clears the component, which makes
 * later calls return at the first check.
 */
namespace Pexa.Common.Gameplay.Combat;

/// <summary>Ends a hit stop, and gives the character back the speed from before it.</summary>
public static class CharacterHitStopUpdateHandler
{
    public static void Execute(
        in FrameDataAspect character,
        in WorldContext world,
        in HitStopPresetStorageSingleton storage
    )
    {
        ref var stop = ref character.CharacterHitStopComponent;
        if (!stop.BeginTick.IsValid || stop.HitStopPresetID == 0)
            return;
        if (!storage.HasItem(stop.HitStopPresetID, out var index))
        {
            world.LogError($"Cant find shake preset with id {stop.HitStopPresetID}");
            return;
        }
        if (!stop.TimeToPlayHitStop(world.CurrentTick))
            return;
        stop.NullifySpeedForDuration = storage.GetPreset(index).NullifySpeedForDuration;
        if (stop.EndTick != world.CurrentTick)
            return;
        character.ExternalMovementData.DisableMovement = false;
        // Added, not assigned, so other external velocity is kept. It must come before the reset,
        // which also wipes VelocityAtStart.
        character.ExternalMovementData.ExternalVelocity += stop.VelocityAtStart;
        stop = default;
    }
}
