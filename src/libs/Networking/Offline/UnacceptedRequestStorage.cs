using Kestro.Offline.Proto;

namespace Kestro.Offline.Queue;

/// <summary>Requests that the server hasn't accepted yet, in the order of their ids.</summary>
public interface IUnacceptedRequestStorage
{
    event Action? StorageChanged;
    IReadOnlyList<OfflineRequestData> UnacceptedRequest { get; }
    void Add(OfflineRequestData request);
    void RemoveAcceptedRequests(long lastAcceptedId);

    /// <summary>Removes the first request with an invalid version or a future time, and all after it. Returns whether
    /// there was one.</summary>
    bool RemoveInvalidRequests(IReadOnlyCollection<string> validVersions, Timestamp? serverTime);

    void Clear();

    /// <summary>Removes the request with this id and all later ones. Returns whether there was any.</summary>
    bool TryRemoveAfter(long firstToRemoveID);
}

public interface IInitializableUnacceptedRequestStorage : IUnacceptedRequestStorage
{
    void Initialize();
}

public sealed class UnacceptedRequestStorage : IUnacceptedRequestStorage
{
    /// <summary>Milliseconds by which the clocks of client and server may differ.</summary>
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
        var firstUnaccepted = _unacceptedRequest.FindIndex(request => request.RequestID > lastAcceptedId);
        Remove(0, firstUnaccepted < 0 ? _unacceptedRequest.Count : firstUnaccepted);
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
