using System.Reactive.Disposables;
using Engine.Injection;
using Engine.Reactive;
using Pexa.Messages;
using Pexa.Meta.Configs;
using Pexa.Meta.Quality;

namespace Pexa.Meta.Operations;

/// <summary>Lets the measurements of a round correct the quality, and then sends them, so that the report names the
/// correction.</summary>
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
        // What comes at the start of a round has measured its loading.
        if (options.IsLive && !data.IsRoundStart)
            presetCorrector.Correct(data);
        if (!options.SkipsMeta)
            techAnalyticsSender.PrepareAndSend(data);
    }
}
