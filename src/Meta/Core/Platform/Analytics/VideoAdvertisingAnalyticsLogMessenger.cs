/*
 * Turns the record of one finished video into two analytics events, one about the video and one
 * about its status. VideoAdvertisingAnalyticsLogger fills the record, and SendLogs only completes
 * missing values and passes both events to the event logger.
 */
using AdPlace = pexaDTO.AdPlace;

namespace Pexa.Meta.Platform.Analytics;

/// <summary>What happened while a video was shown.</summary>
public sealed class VideoAdLogData
{
    public bool Shown { get; set; }
    public bool Click { get; set; }
    public bool Get { get; set; }
    public string? Network { get; set; }

    /// <summary>How long the video was open, in milliseconds.</summary>
    public long Duration { get; set; }
    public AdPlace? Placement { get; set; }
    public bool Status { get; set; }
    public AdvertisingError? Error { get; set; }
}

public interface IVideoAdvertisingAnalyticsLogMessenger
{
    void SendLogs(VideoAdLogData record);
}

public sealed class VideoAdvertisingAnalyticsLogMessenger(IEventLogger logger, ICurrentRewardInfoProvider rewards)
    : IVideoAdvertisingAnalyticsLogMessenger
{
    public void SendLogs(VideoAdLogData record)
    {
        // The place in the record wins, then that of the current reward, and finally the type's
        // default value.
        var placement = record.Placement ?? rewards.GetCurrentRewardInfo()?.Advertisement ?? default;
        // The property names become the event's field names, so renaming one changes the data that
        // is sent.
        var video = new
        {
            shown = record.Shown,
            click = record.Click,
            get = record.Get,
            lt = (object?)null,
            placement = placement.ToString(),
            duration = record.Duration,
            network = record.Network,
        };
        var status = new { status = record.Status, error = record.Error ?? default };
        logger.AddLoggerEvent("REWARDED_VIDEO_AD", video);
        logger.AddLoggerEvent("AD_STATUS", status);
        Log.Info($"SENDING adLogData : {video}");
        Log.Info($"SENDING statusLogData : {status}");
    }
}
