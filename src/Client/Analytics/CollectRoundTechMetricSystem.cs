namespace Pexa.Client.Analytics;

/// <summary>Samples in each frame how the machine and the line do. The times of drawing come in batches.</summary>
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
        var known = ack.LastReceivedSnapshotByRemote;
        var withoutSnapshot = known.IsValid ? World.Singleton<NetworkTime>().ServerTick.TicksSince(known) : 0;
        data.CommonPerformanceAnalyticsData.Add(
            new(NetworkDebugData.SimTime, NetworkDebugData.PredictTime, ProcessMemory.Megabytes)
        );
        data.NetworkAnalyticsData.Add(
            new(ack.EstimatedRtt, ack.PacketLoss, NetworkDebugData.ReSimCount, withoutSnapshot)
        );

        if (
            ++_frames % MaxFrameToAnalyze == 0
            && World.TrySingleton(out RenderSceneLink picture)
            && picture.Scene.DrawnWith is { } settings
        )
            AddFrameTimes(settings, data);
    }

    /// <summary>A graphics card that can't be timed counts with 0.</summary>
    static void AddFrameTimes(RenderSettings settings, TechAnalyticsData data)
    {
        Span<float> gpu = stackalloc float[MaxFrameToAnalyze],
            cpu = stackalloc float[MaxFrameToAnalyze];
        settings.GpuTimes.Latest(gpu);
        var count = settings.CpuTimes.Latest(cpu);
        for (var i = 0; i < count; i++)
            data.GpuCpuAnalyticsData.Add(new(gpu[i], cpu[i]));
    }
}
