using Kestro.Offline.Proto;

namespace Kestro.Offline.Queue;

public interface IOfflineQueueSize
{
    event Action<int>? QueueChanged;
    int Size();
}

public interface IOfflineRequestQueue : IOfflineQueueSize
{
    /// <summary>Raised when the server refuses the requests permanently, with the error code and its name.</summary>
    event Action<int, string>? UnrecoverableErrorOccured;

    /// <summary>Sends all requests again that the server hasn't accepted.</summary>
    void Start(IReadOnlyCollection<string> validVersions);
    void Stop();

    /// <summary>Adds a request and returns the id of the state that it leads to.</summary>
    long AddRequest(string cmd, IMessage e, string configFullVersion);

    void RemoveAcceptedRequests(long lastAcceptedId);
    bool SetIdFromServer(long id);
    bool RemoveInvalidRequests(IReadOnlyCollection<string> validVersions);
    OfflineRequestBatch GetOfflineBatch(IReadOnlyCollection<string> validVersions);
    void Clear();
}

/// <summary>Provides the serialised state of the player after a request; empty if the server shouldn't compare
/// it.</summary>
public interface IOfflineClientStateProvider
{
    ArraySegment<byte> GetState(long stateId);
}

public interface ILastUserStatePersistenceStorage
{
    ArraySegment<byte> Read();
    void Write(ArraySegment<byte> state);
}

/// <summary>Stores the id of the last request permanently.</summary>
public interface IStateIDPersistence
{
    long CurrentID { get; set; }
    void Clear();
}

public interface IOfflineRequestSender
{
    void SendRequest(OfflineRequestBatch batch, Action<NetworkEvent> onOfflineResponse, bool next = false);
    void Stop();
}

public interface IOfflineRequestSendCondition
{
    bool CanSend();
}
