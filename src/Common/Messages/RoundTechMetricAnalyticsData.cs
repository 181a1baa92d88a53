namespace Pexa.Messages;

/// <summary>Statistics of the samples of one measurement.</summary>
public record struct NumberAnalyticsData(float Avg, float Min, float Max, float P95, float P50, float P5);

/// <summary>Measurements of the computer and the connection since the last report.</summary>
public record struct RoundTechMetricAnalyticsData(
    int Round,
    string? BattleId,
    NumberAnalyticsData Gpu,
    NumberAnalyticsData Cpu,
    NumberAnalyticsData Sim,
    NumberAnalyticsData Predict,
    NumberAnalyticsData Ram,
    NumberAnalyticsData Ping,
    NumberAnalyticsData PacketLoss,
    NumberAnalyticsData ReSimCount,
    NumberAnalyticsData WithoutSnapshot,
    string? Level,
    bool IsRoundStart,
    int DisconnectReasonCode,
    float BatteryLevel
);
