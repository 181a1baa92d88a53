namespace Kestro.Threading;

/// <summary>Priority and name of the calling thread, as the platform counts them.</summary>
public interface IKestroPlatformThreadingTools
{
    int GetMinThreadPriority();
    int GetMaxThreadPriority();
    int GetCurrentThreadPriority();
    void SetCurrentThreadPriority(int priority);
    void SetCurrentThreadName(string name);
}

public sealed class KestroStandaloneThreadingTools : IKestroPlatformThreadingTools
{
    public int GetMinThreadPriority() => 0;

    public int GetMaxThreadPriority() => 0;

    public int GetCurrentThreadPriority() => (int)Thread.CurrentThread.Priority;

    public void SetCurrentThreadPriority(int priority) => Thread.CurrentThread.Priority = (ThreadPriority)priority;

    public void SetCurrentThreadName(string name) { }
}
