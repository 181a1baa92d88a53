using Kestro.Offline.Proto;

namespace Kestro.Offline.Queue;

/// <summary>Also stores the requests in a file, so that they survive a restart of the program.</summary>
public sealed class PersistentUnacceptedRequestStorage(IUnacceptedRequestStorage baseStorage, IBinaryIo binaryIo)
    : IInitializableUnacceptedRequestStorage
{
    /// <summary>Whether a write has failed, so that the content of the file is uncertain.</summary>
    bool _isFileBehind;

    public event Action? StorageChanged
    {
        add => baseStorage.StorageChanged += value;
        remove => baseStorage.StorageChanged -= value;
    }

    public IReadOnlyList<OfflineRequestData> UnacceptedRequest => baseStorage.UnacceptedRequest;

    /// <summary>Reads the file. A damaged one is renamed, and the game starts without requests; the server knows which
    /// ones it has accepted. One that can't be read now stays, and the error goes on to the caller.</summary>
    public void Initialize()
    {
        List<OfflineRequestData> requests;
        try
        {
            requests = [.. binaryIo.ReadAll().Select(OfflineRequestData.Parser.ParseFrom)];
        }
        catch (Exception error)
            when (error is not (IOException or UnauthorizedAccessException) or InvalidProtocolBufferException)
        {
            Log.Error($"{error.Message}. Cleanup offline queue");
            binaryIo.SetAside(error.Message);
            return;
        }
        foreach (var request in requests)
            baseStorage.Add(request);
    }

    public void Add(OfflineRequestData request)
    {
        baseStorage.Add(request);
        if (_isFileBehind)
            SaveQueue();
        else
            Write(() => binaryIo.Append(request.ToByteArray()));
    }

    public void RemoveAcceptedRequests(long lastAcceptedId)
    {
        var count = UnacceptedRequest.Count;
        baseStorage.RemoveAcceptedRequests(lastAcceptedId);
        if (UnacceptedRequest.Count != count)
            SaveQueue();
    }

    public bool RemoveInvalidRequests(IReadOnlyCollection<string> validVersions, Timestamp? serverTime) =>
        Saved(baseStorage.RemoveInvalidRequests(validVersions, serverTime));

    public bool TryRemoveAfter(long firstToRemoveID) => Saved(baseStorage.TryRemoveAfter(firstToRemoveID));

    public void Clear()
    {
        baseStorage.Clear();
        SaveQueue();
    }

    bool Saved(bool changed)
    {
        if (changed)
            SaveQueue();
        return changed;
    }

    void SaveQueue() => Write(() => binaryIo.Write(UnacceptedRequest.Select(request => request.ToByteArray())));

    /// <summary>Writes to the file. A request that can't be written is still sent, and is written together with the
    /// next one.</summary>
    void Write(Action write)
    {
        try
        {
            write();
            _isFileBehind = false;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            if (!_isFileBehind)
                Log.Error($"The offline queue can't be saved: {error.Message}");
            _isFileBehind = true;
        }
    }
}
