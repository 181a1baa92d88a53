using System.Diagnostics;

namespace Kestro.Networking;

/// <summary>The last time that the server told, and the time of this machine when it did. 0 for none.</summary>
public interface ISyncWatchPersistentStorage
{
    long LastOriginTime { get; }
    long LastUpdateTime { get; }
    void Set(long lastOriginTime, long lastUpdateTime);
}

/// <summary>Asks the storage behind it only until it has an answer.</summary>
public sealed class CachedSyncWatchPersistentStorage(ISyncWatchPersistentStorage storage) : ISyncWatchPersistentStorage
{
    long _lastOriginTime,
        _lastUpdateTime;

    public long LastOriginTime => _lastOriginTime > 0 ? _lastOriginTime : _lastOriginTime = storage.LastOriginTime;
    public long LastUpdateTime => _lastUpdateTime > 0 ? _lastUpdateTime : _lastUpdateTime = storage.LastUpdateTime;

    public void Set(long lastOriginTime, long lastUpdateTime)
    {
        _lastOriginTime = lastOriginTime;
        _lastUpdateTime = lastUpdateTime;
        storage.Set(lastOriginTime, lastUpdateTime);
    }
}

public interface IServerTimeProvider
{
    /// <summary>Strict gives none rather than the time of this machine.</summary>
    Timestamp? getCurrentServerTime(bool strict = false);
    DateTime getCurrentServerDateTime();
    long CurrentServerTimeMs();
}

/// <summary>The server's clock: what it last told, moved on by a clock that nobody can set. In a new run, until it
/// tells again, by the clock on the wall.</summary>
public sealed class SyncWatch(ISyncWatchPersistentStorage storage, int warningInterval = 2000)
{
    readonly Stopwatch _stopwatch = Stopwatch.StartNew();
    long? _lastUpdateByStopwatch;
    long _lastWarningTimestamp;

    /// <summary>Milliseconds since 1970.</summary>
    public long LastOriginTime
    {
        get => storage.LastOriginTime;
        set
        {
            storage.Set(value, WallClock);
            _lastUpdateByStopwatch = _stopwatch.ElapsedMilliseconds;
        }
    }

    public long LastUpdateTime => storage.LastUpdateTime;

    static long WallClock => (DateTime.Now - DateTime.UnixEpoch).Ticks / TimeSpan.TicksPerMillisecond;

    public Timestamp? GetApproximatedTime(bool strict = false)
    {
        var (origin, update) = (LastOriginTime, LastUpdateTime);
        if (origin > 0 && _lastUpdateByStopwatch is { } since)
            return new() { Value = origin + _stopwatch.ElapsedMilliseconds - since };
        if (origin > 0 && update > 0)
            return new() { Value = origin + WallClock - update };
        if (strict)
            return null;
        Warn();
        return new() { Value = DateTimeUtils.GetLocalUtcMS() };
    }

    void Warn()
    {
        var now = DateTimeUtils.GetLocalUtcMS();
        if (now - _lastWarningTimestamp < warningInterval)
            return;
        _lastWarningTimestamp = now;
        Log.Warning("Client time was used instead of server time.");
    }
}
