using Pexa.Meta.Quality;

namespace Pexa.Meta.PresentationModels;

public sealed class QualityPresetNames(
    AutoPresetDetector detector,
    IPresetPersistantStorage storage,
    PresetCorrector corrector
) : IQualityPresetNames
{
    public string Auto => detector.DetectedName;
    public string Current => storage.GetPreset();
    public string Replaced => corrector.OldPreset;
}
