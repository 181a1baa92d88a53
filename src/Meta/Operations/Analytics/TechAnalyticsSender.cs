using System.Reactive.Disposables;
using Pexa.Messages;

namespace Pexa.Meta.Operations;

/// <summary>The names of the quality presets that are part of a report.</summary>
public interface IQualityPresetNames
{
    /// <summary>The preset whose conditions this machine meets.</summary>
    string? Auto { get; }
    string? Current { get; }

    /// <summary>The preset that the correction before this report has replaced.</summary>
    string? Replaced { get; }
}

/// <summary>Sends the measurements of a round to the server. If that fails, they are lost.</summary>
public sealed class TechAnalyticsSender(IMediator mediator, IQualityPresetNames? presets = null) : IDisposable
{
    readonly SerialDisposable _request = new();

    public void PrepareAndSend(RoundTechMetricAnalyticsData data)
    {
        Log.Info("Try to send tech analytics");
        var report = new pexaDTO.RoundTechMetricAnalyticsRequest
        {
            BattleId = data.BattleId ?? "",
            Map = data.Level ?? "",
            Round = data.Round,
            IsRoundStart = data.IsRoundStart,
            DisconnectReasonCode = data.DisconnectReasonCode,
            BatteryLevel = data.BatteryLevel,
            Cpu = ToDto(data.Cpu),
            Gpu = ToDto(data.Gpu),
            Predict = ToDto(data.Predict),
            Sim = ToDto(data.Sim),
            Ram = ToDto(data.Ram),
            Ping = ToDto(data.Ping),
            ReSimCount = ToDto(data.ReSimCount),
            PacketLoss = ToDto(data.PacketLoss),
            WithoutSnapshot = ToDto(data.WithoutSnapshot),
            AutoPreset = presets?.Auto ?? "",
            CurrentPreset = presets?.Current ?? "",
            PresetCorrection = presets?.Replaced ?? "",
        };
        _request.Disposable = mediator.Dispatch(new AnalyticsCommand.SendTechAnalytics(report)).Subscribe();
    }

    public void Dispose() => _request.Dispose();

    static pexaDTO.NumberAnalyticsData ToDto(NumberAnalyticsData data) =>
        new()
        {
            Avg = data.Avg,
            Min = data.Min,
            Max = data.Max,
            P50 = data.P50,
            P95 = data.P95,
            P5 = data.P5,
        };
}
