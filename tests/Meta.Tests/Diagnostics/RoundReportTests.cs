/*
 * Checks that a slow round lowers the quality in live play only and that the report carries the
 * correction. The handler gets a real sender and corrector, but the sender reads the preset names
 * through ReadNames, which records them. A recorded name that is not empty therefore means that a
 * correction was reported.
 */
using Engine.Rendering;
using Pexa.Messages;
using Pexa.Meta.Configs;
using Pexa.Meta.Operations;
using Pexa.Meta.Quality;

namespace Pexa.Meta.Tests;

public sealed class RoundReportTests
{
    /// <summary>
    /// IsRoundStart makes no difference here: both live rows are corrected, the other is not.
    /// </summary>
    [Theory]
    [InlineData(true, false, true)]
    [InlineData(true, true, true)]
    [InlineData(false, false, false)]
    public void A_slow_round_is_reported_with_its_correction_which_only_live_play_gets(
        bool isLive,
        bool isRoundStart,
        bool isCorrected
    )
    {
        using var session = new Session(bind: services => services.Given(new RenderSettings()));
        session.Get<IQualityManager>().SetCoreMode();
        // The mode and preset are set before the handler runs, so the corrector has a preset to
        // start from.
        session.Get<IPresetPersistantStorage>().SetPreset("High");
        var names = new ReadNames(session.Get<IQualityPresetNames>());
        using var sender = new TechAnalyticsSender(session.Mediator, names);
        var handler = new RoundTechMetricAnalyticsDataHandler(
            sender,
            session.Get<PresetCorrector>(),
            new SessionOptions { IsLive = isLive }
        );

        handler.Handle(
            new RoundTechMetricAnalyticsData
            {
                Gpu = new() { P95 = 90 },
                IsRoundStart = isRoundStart,
            }
        );
        // Lets pending work finish before the recorded names are judged.
        session.Settle();

        Assert.Equal(isCorrected, names.Sent.Any(name => name != ""));
    }

    sealed class ReadNames(IQualityPresetNames names) : IQualityPresetNames
    {
        public List<string?> Sent { get; } = [];
        public string? Auto => names.Auto;
        public string? Current => names.Current;

        public string? Replaced
        {
            get
            {
                // Records the value at the moment of the read, as it may change later.
                Sent.Add(names.Replaced);
                return names.Replaced;
            }
        }
    }
}
