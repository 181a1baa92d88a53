/*
 * Gathers samples in three lists and turns them into one report. Condense passes each measured
 * value through Statistics and then empties the lists, so a sample counts in one report only.
 * Drawing times have a list of their own, as they needn't arrive at the same rate as the others.
 */
using Kestro.Maths;
using Pexa.Messages;

namespace Pexa.Client.Analytics;

public readonly record struct GpuCpuAnalyticsData(float Gpu, float Cpu);

public readonly record struct CommonPerformanceAnalyticsData(float Sim, float Predict, float Ram);

/// <param name="WithoutSnapshot">Ticks since the newest snapshot that the server knows to have arrived.</param>
public readonly record struct NetworkAnalyticsData(
    float Ping,
    float PacketLoss,
    float ReSimCount,
    float WithoutSnapshot
);

/// <summary>Singleton with the samples since the last report.</summary>
public sealed class TechAnalyticsData : IComponent
{
    /// <summary>Capacity for five minutes of frames.</summary>
    const int UsualSamples = 18_000;

    /// <summary>
    /// At 60 samples a second, 18,000 last 300 s. Beyond that the list grows by itself.
    /// </summary>
    public List<GpuCpuAnalyticsData> GpuCpuAnalyticsData { get; } = new(UsualSamples);
    public List<CommonPerformanceAnalyticsData> CommonPerformanceAnalyticsData { get; } = new(UsualSamples);
    public List<NetworkAnalyticsData> NetworkAnalyticsData { get; } = new(UsualSamples);

    /// <summary>Returns a report with the statistics of the samples, and clears them.</summary>
    public RoundTechMetricAnalyticsData Condense()
    {
        var report = new RoundTechMetricAnalyticsData
        {
            Gpu = Statistics(GpuCpuAnalyticsData, sample => sample.Gpu),
            Cpu = Statistics(GpuCpuAnalyticsData, sample => sample.Cpu),
            Sim = Statistics(CommonPerformanceAnalyticsData, sample => sample.Sim),
            Predict = Statistics(CommonPerformanceAnalyticsData, sample => sample.Predict),
            Ram = Statistics(CommonPerformanceAnalyticsData, sample => sample.Ram),
            Ping = Statistics(NetworkAnalyticsData, sample => sample.Ping),
            PacketLoss = Statistics(NetworkAnalyticsData, sample => sample.PacketLoss),
            ReSimCount = Statistics(NetworkAnalyticsData, sample => sample.ReSimCount),
            WithoutSnapshot = Statistics(NetworkAnalyticsData, sample => sample.WithoutSnapshot),
        };
        // Clearing comes after the statistics are computed. It keeps the capacity, so the next
        // samples need no new memory at first.
        GpuCpuAnalyticsData.Clear();
        CommonPerformanceAnalyticsData.Clear();
        NetworkAnalyticsData.Clear();
        return report;
    }

    static NumberAnalyticsData Statistics<T>(List<T> samples, Converter<T, float> valueOf)
    {
        // Average and values[0] would throw on an empty list.
        if (samples.Count == 0)
            return default;

        // ConvertAll makes a new list, so sorting it leaves the samples themselves in order.
        var values = samples.ConvertAll(valueOf);
        values.Sort();
        // Once sorted, the first value is the smallest and the last the largest: 3, 1, 2 gives
        // average 2, minimum 1 and maximum 3.
        return new NumberAnalyticsData(values.Average(), values[0], values[^1], At(0.95f), At(0.5f), At(0.05f));

        float At(float share) => values.Percentile(share, 0.001f, isOrdered: true);
    }
}
