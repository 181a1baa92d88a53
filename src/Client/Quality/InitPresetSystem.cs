/*
 * Keeps PresetSingleton in line with the stored preferences. OnCreate creates it, so it exists
 * before any request, and OnUpdate overwrites it and destroys all requests, so several in one
 * frame cost a single read.
 */
namespace Pexa.Client.Quality;

/// <summary>Reads the player's quality settings at the start and at each <see cref="UpdatePresetRequest"/>.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Client)]
public sealed class InitPresetSystem : SystemBase
{
    Query _requests = null!;

    protected override void OnCreate()
    {
        World.Create(Read());
        Require(_requests = Query<UpdatePresetRequest>(), nameof(UpdatePresetRequest));
    }

    protected override void OnUpdate()
    {
        World.Singleton<PresetSingleton>() = Read();
        _requests.DestroyAll();
    }

    PresetSingleton Read()
    {
        return new PresetSingleton
        {
            EnableDecalShadows = Value("_ENABLE_DECAL_SHADOWS", 0) == 1,
            ClothSettings = new ClothPresetSettings(
                Value("_ENABLE_CLOTH", 0) == 1,
                Value("_CLOTH_FREQUENCY", 30),
                Value("_CLOTH_MAX_SIMULATION_PER_FRAME", 1)
            ),
        };

        // Without a QualityPreferences singleton the defaults apply: both switches off, 30 and 1.
        // A switch is on only if the stored number is exactly 1.
        int Value(string key, int defaultValue) =>
            World.TrySingleton(out QualityPreferences preferences) ? preferences.Read(key, defaultValue) : defaultValue;
    }
}
