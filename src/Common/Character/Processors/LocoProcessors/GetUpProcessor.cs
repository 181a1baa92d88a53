/*
 * Stamps the start tick in OnStart and compares the time since then with the preset in each
 * update, reporting through the flags of GetUpComponent.
 */
namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Measures the time of getting up after a fall.</summary>
public readonly struct GetUpProcessor : ILocoProcessor<GetUpPreset>
{
    public static LocoFeatureMask Mask => LocoFeatureMask.GetUp;

    public static void OnStart(CharacterAspect character, in WorldContext world, in GetUpPreset preset)
    {
        ref var getUp = ref character.GetUpComponentData;
        getUp.StartedGetUp = true;
        getUp.FinishedGettingUp = false;
        getUp.GetUpStartTime = world.CurrentTick;
    }

    public static void Update(CharacterAspect character, in WorldContext world, in GetUpPreset preset)
    {
        ref var getUp = ref character.GetUpComponentData;
        // The time must be exceeded: with ticks of 0.02 s and a GetUpTime of 0.51 s, 25 ticks (0.5
        // s) aren't enough and 26 are. Clearing StartedGetUp below makes the end happen once.
        if (!getUp.StartedGetUp || world.DT * world.CurrentTick.TicksSince(getUp.GetUpStartTime) <= preset.GetUpTime)
            return;
        getUp.StartedGetUp = false;
        getUp.FinishedGettingUp = true;
    }
}
