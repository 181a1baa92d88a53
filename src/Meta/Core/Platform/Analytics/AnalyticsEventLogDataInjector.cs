using Kestro.Libs.Platform;
using Kestro.Offline.Queue;
using Newtonsoft.Json.Linq;

namespace Pexa.Meta.Platform.Analytics;

/// <summary>Adds fields to every analytics event before it is stored.</summary>
public abstract class AnalyticsEventLogDataInjector(IEventLogger logger) : IInitializable, IDisposable
{
    IDisposable? _events;

    public void Initialize() => _events = logger.OnBuildAnalyticsLog.Subscribe(Inject);

    public void Dispose()
    {
        _events?.Dispose();
        GC.SuppressFinalize(this);
    }

    protected abstract void Inject(JObject data);
}

public sealed class ProjectAnalyticsEventLogDataInjector(
    IEventLogger logger,
    IServerTimeProvider time,
    INetworkConnectionState connection,
    OfflineRequestQueue offlineQueue
) : AnalyticsEventLogDataInjector(logger)
{
    protected override void Inject(JObject data)
    {
        // At the very first start, there are events before any server has told the time.
        data.Add("cts", time.getCurrentServerTime(strict: true)?.Value ?? DateTimeUtils.GetLocalUtcMS());
        data.Add("plf", PlatformExt.GetPlatformName());
        data.Add("sid", offlineQueue.CurrentStateId);
        data.Add("onl", connection.IsNetworkEstablished());
    }
}
