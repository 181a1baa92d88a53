namespace Kestro.Threading;

/// <summary>Reads and sets the priority and name of the current thread, in the platform's own units.</summary>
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
