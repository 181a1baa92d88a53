namespace Kestro.Networking;

public interface IPingManager
{
    event Action<bool>? OnPingFinished;
    event Action? OnMultiplePingsFailed;
    bool PingInProcess { get; }
    void StartPing();
    void StopPing();
    void ForceSendPing(float? timeoutSeconds = null);
    Timestamp? getCurrentServerTime(bool strict = false);

    /// <summary>Milliseconds; -1 when none is known.</summary>
    int getPing();
}

/// <summary>Without a time-out the command's own counts.</summary>
public interface INetworkRequestsSender<T>
    where T : ServerRequest
{
    void send(
        T request,
        IMessage e,
        Action<NetworkEvent>? callback = null,
        object? data = null,
        float? timeout = null,
        bool next = false,
        bool useTimeoutInQueue = true
    );
    void RemoveCallbacks(Action<NetworkEvent> callback);
    void RemoveCallbacks(object target);
}
