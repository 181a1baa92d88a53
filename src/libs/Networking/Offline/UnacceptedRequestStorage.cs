using Kestro.Offline.Proto;

namespace Kestro.Offline.Queue;

/// <summary>The requests that the server has not accepted yet, by rising ids.</summary>
public interface IUnacceptedRequestStorage
{
    event Action? StorageChanged;
    IReadOnlyList<OfflineRequestData> UnacceptedRequest { get; }
    void Add(OfflineRequestData request);
    void RemoveAcceptedRequests(long lastAcceptedId);

    /// <summary>From the first one on that is of no such version or of a time to come. Whether there was any.</summary>
    bool RemoveInvalidRequests(IReadOnlyCollection<string> validVersions, Timestamp? serverTime);

    void Clear();

    /// <summary>The request of that id too. Whether there was any.</summary>
    bool TryRemoveAfter(long firstToRemoveID);
}

public interface IInitializableUnacceptedRequestStorage : IUnacceptedRequestStorage
{
    void Initialize();
}

public sealed class UnacceptedRequestStorage : IUnacceptedRequestStorage
{
    /// <summary>How far clocks may differ, in milliseconds.</summary>
    public const long DEFAULT_TIME_EQUAL_DEVIATION = 300_000;

    readonly List<OfflineRequestData> _unacceptedRequest = [];

    public event Action? StorageChanged;

    public IReadOnlyList<OfflineRequestData> UnacceptedRequest => _unacceptedRequest;

    public void Add(OfflineRequestData request)
    {
        _unacceptedRequest.Add(request);
        StorageChanged?.Invoke();
    }

    public void RemoveAcceptedRequests(long lastAcceptedId)
    {
        var left = _unacceptedRequest.FindIndex(request => request.RequestID > lastAcceptedId);
        Remove(0, left < 0 ? _unacceptedRequest.Count : left);
    }

    public bool TryRemoveAfter(long firstToRemoveID) =>
        RemoveFrom(_unacceptedRequest.FindIndex(request => request.RequestID >= firstToRemoveID));

    public bool RemoveInvalidRequests(IReadOnlyCollection<string> validVersions, Timestamp? serverTime)
    {
        var first = _unacceptedRequest.FindIndex(request =>
            !validVersions.Contains(request.VersionFull)
            || (request.Timestamp is { } time && serverTime != null && !IsLessThanServerTime(time, serverTime))
        );
        if (first >= 0)
        {
            var request = _unacceptedRequest[first];
            Log.Warning(
                $"Removing invalid requests starting with: version:{request.VersionFull} timestamp:{request.Timestamp?.Value.ToString() ?? "null"}"
            );
        }
        return RemoveFrom(first);
    }

    public static bool IsLessThanServerTime(
        Timestamp source,
        Timestamp serverTime,
        long timeDeviation = DEFAULT_TIME_EQUAL_DEVIATION
    ) => source.Value < serverTime.Value + timeDeviation;

    public void Clear()
    {
        _unacceptedRequest.Clear();
        StorageChanged?.Invoke();
    }

    bool RemoveFrom(int first) => first >= 0 && Remove(first, _unacceptedRequest.Count - first);

    bool Remove(int index, int count)
    {
        if (count == 0)
            return false;
        _unacceptedRequest.RemoveRange(index, count);
        StorageChanged?.Invoke();
        return true;
    }
}
