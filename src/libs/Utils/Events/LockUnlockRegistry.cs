namespace Kestro.Utils;

/// <summary>Lock that is closed while it has at least one blocker. Adding a blocker twice has no effect.</summary>
public class LockUnlockRegistry<T> : IDisposable
{
    readonly HashSet<T> OpenedIdMap = [];

    public event Action? OnLock,
        OnUnlock;
    public event Action<T>? OnBlockerAdded,
        OnBlockerRemoved;

    public bool IsLocked => OpenedIdMap.Count > 0;

    public IEnumerable<T> GetAll() => OpenedIdMap;

    public void Lock(T blocker)
    {
        var wasLocked = IsLocked;
        if (!OpenedIdMap.Add(blocker))
            return;
        OnBlockerAdded.InvokeSafe(blocker);
        if (!wasLocked)
            OnLock.InvokeSafe();
    }

    public void Unlock(T blocker)
    {
        if (!OpenedIdMap.Remove(blocker))
            return;
        OnBlockerRemoved.InvokeSafe(blocker);
        if (!IsLocked)
            OnUnlock.InvokeSafe();
    }

    /// <summary>Removes all blockers without raising events.</summary>
    public void Reset() => OpenedIdMap.Clear();

    public virtual void Dispose()
    {
        Reset();
        OnLock = null;
        OnUnlock = null;
        OnBlockerAdded = null;
        OnBlockerRemoved = null;
        GC.SuppressFinalize(this);
    }
}
