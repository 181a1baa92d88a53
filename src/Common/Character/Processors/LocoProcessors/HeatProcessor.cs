namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Heats the character up while they run, and cools them down. The faster they are, the slower they
/// cool.</summary>
public readonly struct HeatProcessor : ILocoProcessor<HeatPreset>
{
    public static LocoFeatureMask Mask => LocoFeatureMask.Heat;

    public static void Update(CharacterAspect character, in WorldContext world, in HeatPreset preset)
    {
        ref var heat = ref character.HeatComponentData.Heat;
        heat = Next(heat, character.CharacterBody.RelativeVelocity.Length(), world.DT, preset);
    }

    public static float Next(float heat, float speed, float dt, in HeatPreset preset)
    {
        if (speed > 0 && preset.HeatMax - heat > 1.1920929e-7f)
            heat += dt * preset.HeatRiseRate.Evaluate(heat);
        return heat
            - dt
                * heat
                * preset.HeatDecreaseFromHeatAmount.Evaluate(heat)
                / (1 + speed * preset.HeatDecreaseFromSpeed.Evaluate(speed));
    }
}
