using System.Diagnostics;

namespace Kestro.Networking;

/// <summary>Stores the last time that the server reported, and the time of this machine at that moment; 0 if there is
/// none.</summary>
public interface ISyncWatchPersistentStorage
{
    long LastOriginTime { get; }
    long LastUpdateTime { get; }
    void Set(long lastOriginTime, long lastUpdateTime);
}

/// <summary>Caches the values of another storage.</summary>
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
    /// <summary>Returns the server's time. If it is unknown, the result is null with <paramref name="strict"/>,
    /// otherwise the time of this machine.</summary>
    Timestamp? getCurrentServerTime(bool strict = false);
    DateTime getCurrentServerDateTime();
    long CurrentServerTimeMs();
}

/// <summary>Computes the server's time from the last time that it reported and a stopwatch that players can't change.
/// After a restart, the system clock is used until the server reports its time again.</summary>
public sealed class SyncWatch(ISyncWatchPersistentStorage storage, int warningInterval = 2000)
{
    readonly Stopwatch _stopwatch = Stopwatch.StartNew();
    long? _lastUpdateByStopwatch;
    long _lastWarningTimestamp;

    /// <summary>Last time that the server reported, in milliseconds since 1970.</summary>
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
        var origin = LastOriginTime;
        var update = LastUpdateTime;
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
