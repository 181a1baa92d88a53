using Pexa.Messages;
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

/// <summary>Hands the frame times of each finished round to the corrector.</summary>
public sealed class RoundQualityWatcher(PresetCorrector corrector) : IInitializable, IDisposable
{
    IDisposable? _subscription;

    public void Initialize() =>
        _subscription = MessageBroker
            .Default.Receive<RoundTechMetricAnalyticsData>()
            .Where(data => !data.IsRoundStart)
            .Subscribe(corrector.Correct);

    public void Dispose() => _subscription?.Dispose();
}
