using Kestro.Offline.Proto;

namespace Kestro.Offline.Queue;

public interface IOfflineQueueSize
{
    event Action<int>? QueueChanged;
    int Size();
}

public interface IOfflineRequestQueue : IOfflineQueueSize
{
    /// <summary>The server refuses the requests for good: its code and the code's name.</summary>
    event Action<int, string>? UnrecoverableErrorOccured;

    /// <summary>Sends again all that the server has not accepted.</summary>
    void Start(IReadOnlyCollection<string> validVersions);
    void Stop();

    /// <summary>Gives the state id that the request leads to.</summary>
    long AddRequest(string cmd, IMessage e, string configFullVersion);

    void RemoveAcceptedRequests(long lastAcceptedId);
    bool SetIdFromServer(long id);
    bool RemoveInvalidRequests(IReadOnlyCollection<string> validVersions);
    OfflineRequestBatch GetOfflineBatch(IReadOnlyCollection<string> validVersions);
    void Clear();
}

/// <summary>The player's state after a request, as bytes; empty when the server is not to compare it.</summary>
public interface IOfflineClientStateProvider
{
    ArraySegment<byte> GetState(long stateId);
}

public interface ILastUserStatePersistenceStorage
{
    ArraySegment<byte> Read();
    void Write(ArraySegment<byte> state);
}

/// <summary>The id of the last request, also after a restart.</summary>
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
