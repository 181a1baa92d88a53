using Engine.Hosting;
using Kestro.Threading;

namespace Pexa.Platform;

/// <summary>Makes this the main thread, and runs what other threads ask of it, one request a frame.</summary>
public sealed class SyncContextInitializer : IFrameStep
{
    public SyncContextInitializer() => KestroSynchronizationContext.Init();

    public void Frame(in FrameTime time) => KestroSynchronizationContext.instance?.ExecuteTasks();
}
