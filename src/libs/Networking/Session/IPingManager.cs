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

    /// <summary>Returns the last round trip in milliseconds; -1 if it is unknown.</summary>
    int getPing();
}

/// <summary>Sends requests. If no time-out is given, the one of the command is used.</summary>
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
