/*
 * Exposes three preset names, each read from its source again on every access, so later changes
 * show up.
 */
using Pexa.Meta.Quality;

namespace Pexa.Meta.PresentationModels;

public sealed class QualityPresetNames(
    ConditionalsPresetProvider conditions,
    IPresetPersistantStorage storage,
    PresetCorrector corrector
) : IQualityPresetNames
{
    public string? Auto => conditions.GetPreset();
    public string Current => storage.GetPreset();
    public string Replaced => corrector.OldPreset;
}
