/*
 * Creates the TechAnalyticsData singleton and fills it with samples. Simulation, memory and
 * network values are added in each update, while drawing times are fetched from the render
 * settings' own history once in 60 updates.
 */
namespace Pexa.Client.Analytics;

/// <summary>Samples the performance of the machine and the connection in each frame. Drawing times are added in
/// batches.</summary>
[RunsIn(WorldKind.Client), NeedsConnection]
[InGroup<SimulationGroup>(Last = true)]
[After<SimulationSystemGroupEndPerformanceSystem>]
public sealed class CollectRoundTechMetricSystem : SystemBase
{
    const int MaxFrameToAnalyze = 60;

    int _frames;

    protected override void OnCreate()
    {
        World.Create(new TechAnalyticsData());
        Require<NetworkSnapshotAck>();
        Require<NetworkTime>();
    }

    protected override void OnUpdate()
    {
        var data = World.Singleton<TechAnalyticsData>();
        var ack = World.Singleton<NetworkSnapshotAck>();
        var lastReceived = ack.LastReceivedSnapshotByRemote;
        // Without a valid tick there is nothing to count from, so the gap is 0. With server tick
        // 120 and last received tick 112 it is 8.
        var withoutSnapshot = lastReceived.IsValid
            ? World.Singleton<NetworkTime>().ServerTick.TicksSince(lastReceived)
            : 0;
        data.CommonPerformanceAnalyticsData.Add(
            new(NetworkDebugData.SimTime, NetworkDebugData.PredictTime, ProcessMemory.Megabytes)
        );
        data.NetworkAnalyticsData.Add(
            new(ack.EstimatedRtt, ack.PacketLoss, NetworkDebugData.ReSimCount, withoutSnapshot)
        );

        // The counter stands first so that it advances even without a picture. If no scene is
        // drawn at update 60, the next attempt comes at update 120.
        if (
            ++_frames % MaxFrameToAnalyze == 0
            && World.TrySingleton(out RenderSceneLink picture)
            && picture.Scene.DrawnWith is { } settings
        )
            AddFrameTimes(settings, data);
    }

    /// <summary>Adds the drawing times of the last frames. A graphics card that can't measure them counts as
    /// 0.</summary>
    static void AddFrameTimes(RenderSettings settings, TechAnalyticsData data)
    {
        Span<float> gpu = stackalloc float[MaxFrameToAnalyze],
            cpu = stackalloc float[MaxFrameToAnalyze];
        settings.GpuTimes.Latest(gpu);
        var count = settings.CpuTimes.Latest(cpu);
        // The number of CPU times found decides how many pairs are added; times are paired by
        // index.
        for (var i = 0; i < count; i++)
            data.GpuCpuAnalyticsData.Add(new(gpu[i], cpu[i]));
    }
}
