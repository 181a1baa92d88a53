using Engine.Hosting;
using Kestro.Threading;

namespace Pexa.Platform;

/// <summary>Makes the current thread the main thread. Each frame it runs one of the tasks that other threads have
/// queued for it.</summary>
public sealed class SyncContextInitializer : IFrameStep
{
    public SyncContextInitializer() => KestroSynchronizationContext.Init();

    public void Frame(in FrameTime time) => KestroSynchronizationContext.instance?.ExecuteTasks();
}
