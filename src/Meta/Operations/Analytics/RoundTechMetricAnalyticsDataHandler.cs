using System.Reactive.Disposables;
using Engine.Injection;
using Engine.Reactive;
using Pexa.Messages;
using Pexa.Meta.Configs;
using Pexa.Meta.Quality;

namespace Pexa.Meta.Operations;

/// <summary>Corrects the quality preset by the measurements of a round, and then sends them. The order matters, because
/// the report also contains the correction.</summary>
public sealed class RoundTechMetricAnalyticsDataHandler(
    TechAnalyticsSender techAnalyticsSender,
    PresetCorrector presetCorrector,
    SessionOptions options
) : IInitializable, IDisposable
{
    readonly SerialDisposable _disposable = new();

    public void Initialize() =>
        _disposable.Disposable = MessageBroker.Default.Receive<RoundTechMetricAnalyticsData>().Subscribe(Handle);

    public void Dispose() => _disposable.Dispose();

    public void Handle(RoundTechMetricAnalyticsData data)
    {
        if (options.IsLive)
            presetCorrector.Correct(data);
        if (!options.SkipsMeta)
            techAnalyticsSender.PrepareAndSend(data);
    }
}
