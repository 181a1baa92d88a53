/*
 * Gives connections their common ground: the session settings, a RequestHistory of pending
 * requests, optional error handling and filtered logging. Subclasses supply the transport by
 * implementing Connect, Update and the send methods. A request that times out is taken from the
 * history and turned into an event, which goes to its callback, to onRequestProcessed and to
 * GameMessenger. Protocol and Data start as null and must be set before they are used.
 */
using Kestro.GameMessages;
using Kestro.Json;
using Newtonsoft.Json;

namespace Kestro.Networking;

public enum ConnectionEvent
{
    CONNECTION,
    CONNECTION_ERROR,
    CONNECTION_LOST,
    LOGOUT,
    SOCKET_ERROR,
    LOGIN,
    /// <summary>
    /// CreateLoginErrorEvent uses this name as text for its request definition, so renaming the
    /// member changes that text too.
    /// </summary>
    LOGIN_ERROR,
    TIMEOUT_ERROR,
    UDP_INIT,
    UDP_INIT_ERROR,
}

public interface IRequestErrorHandler
{
    bool ShouldHandleErrors(string cmd);
    void HandleCommonErrors(NetworkEvent e);
}

/// <summary>Processes the content of an answer before it is parsed, and may remove a part of it.</summary>
public interface IResponsePreprocessor
{
    ByteString PreprocessExtensionResponse(string cmd, ByteString load);
}

/// <summary>Base of connections: settings of the session, pending requests and listeners. Use it on the main thread
/// only.</summary>
public abstract class AbstractConnection<TDefinition>
    where TDefinition : INetworkProtocolDefinitionContainer
{
    /// <summary>Bytes up to which a message is logged completely; otherwise only its size is logged.</summary>
    const int LargestLoggedMessage = 64 << 10;

    protected readonly INetworkEventFactory _networkEventFactory;
    /// <summary>
    /// Finds a pending request by its id. The methods that remove callbacks or cancel requests only
    /// delegate to it.
    /// </summary>
    protected readonly RequestHistory _requestHistory;
    readonly Func<bool>? _canLog;
    IRequestErrorHandler? _errorHandler;
    HashSet<string> _ignoredCmdForLogging = [],
        _singleLineCmdsLogging = [];

    protected AbstractConnection(TDefinition definition, INetworkEventFactory networkEventFactory, Func<bool>? canLog)
    {
        ProtocolDefinition = definition;
        _networkEventFactory = networkEventFactory;
        _canLog = canLog;
        _requestHistory = new RequestHistory(definition, networkEventFactory);
    }

    public TDefinition ProtocolDefinition { get; }
    public EventListener<ConnectionEvent> OnConnectionEvent { get; } = new();

    /// <summary>Events that the server sends on its own, by the names of their commands.</summary>
    public EventListener<string> OnServerEvent { get; } = new();

    /// <summary>Raised after a request has timed out, with its id.</summary>
    public event Action<int>? onRequestProcessed;

    // Set by the owner before it connects.
    public SFSProtocol Protocol { get; set; } = null!;
    public SFSGameData Data { get; set; } = null!;
    public SFSGameData UserData => Data;
    public string Zone { get; set; } = "";
    public int Version { get; set; }
    public Func<string, float>? Timeout { get; set; }

    public abstract string Server { get; set; }
    public abstract int TCPPort { get; set; }
    public abstract void Connect();
    public abstract void Disconnect();

    /// <summary>Processes received data; call it once a frame.</summary>
    public abstract void Update();

    /// <summary>Sends a request. The callback receives its result. Returns the id of the request, or -1 if it was
    /// refused.</summary>
    public abstract int send(
        string cmd,
        IMessage message,
        float timeout,
        Action<NetworkEvent>? callback = null,
        object? data = null
    );

    public abstract Task<RequestResult> SendAsync(string cmd, IMessage message, bool useUDP = false);
    public abstract void RequestLogin(JObject? extraData = null, string[]? ignoredSystemIds = null);

    /// <summary>
    /// Null removes the handler and brings back the defaults: ShouldHandleErrors returns true and
    /// HandleCommonErrors does nothing.
    /// </summary>
    public void SetErrorHandler(IRequestErrorHandler? handler) => _errorHandler = handler;

    public virtual bool ShouldHandleErrors(string cmd) => _errorHandler?.ShouldHandleErrors(cmd) ?? true;

    public virtual void HandleCommonErrors(NetworkEvent e) => _errorHandler?.HandleCommonErrors(e);

    public virtual void RemoveCallbacks(Action<NetworkEvent> callback) => _requestHistory.RemoveCallbacks(callback);

    public virtual void RemoveCallbacks(object target) => _requestHistory.RemoveCallbacks(target);

    public virtual void cancelAllRequests() => _requestHistory.CancelAllRequests();

    /// <summary>
    /// A login error has no entry among the requests here, so its definition is built on the spot
    /// from the name LOGIN_ERROR, with the other parts null.
    /// </summary>
    protected NetworkEvent CreateLoginErrorEvent(int errorCode, string message) =>
        _networkEventFactory.Create(
            null,
            errorCode,
            message,
            -1,
            null,
            new NetworkProtocolRequestDefinition(nameof(ConnectionEvent.LOGIN_ERROR), null, null, null, null)
        );

    protected void onRequestTimeout(int requestID)
    {
        // An id that is no longer in the history is ignored, so a late or repeated timeout doesn't
        // invoke the callback again.
        if (_requestHistory.GetRequest(requestID) is not { } request)
            return;
        // Removed before the callback runs, so that code called from there no longer finds this
        // request pending. The timeout has already elapsed, hence there is none to stop.
        _requestHistory.RemoveRequest(requestID, stopTimeout: false);
        var timeout = _networkEventFactory.CreateTimeoutEvent(
            requestID,
            request.data,
            "SFS.onRequestTimeout",
            ProtocolDefinition.GetRequestDefinition(request.cmd)
        );
        // The order matters to listeners: the request's own callback comes first, then
        // onRequestProcessed, then the message to the rest of the game.
        request.Invoke(timeout);
        onRequestProcessed.InvokeSafe(requestID);
        GameMessenger.SendMessageInstantly(new FinishedRequestMessage(timeout));
    }

    /// <summary>
    /// Replaces the earlier set instead of adding to it. The names are copied, so later changes to
    /// the caller's collection have no effect, and they are compared with case.
    /// </summary>
    public void SetIgnoredCMDForLogging(IEnumerable<string> commands) => _ignoredCmdForLogging = [.. commands];

    public void SetSingleLineCmdsLogging(IEnumerable<string> commands) => _singleLineCmdsLogging = [.. commands];

    public bool IsIgnoreingCMDForLogging(string cmd) => _ignoredCmdForLogging.Contains(cmd);

    public bool IsSingleLineCmdLogging(string cmd) => _singleLineCmdsLogging.Contains(cmd);

    /// <summary>
    /// Asks the delegate on each call, so logging can be switched while the connection exists.
    /// </summary>
    public virtual bool LogEnabled() => _canLog.InvokeSafe();

    protected void LogEvent(string cmd, Type? type, IMessage? message)
    {
        // Checked before the text is built, because converting a message to JSON is costly and
        // would be wasted on a suppressed command.
        if (LogEnabled() && !IsIgnoreingCMDForLogging(cmd))
            Log.Info($"[Server Event] cmd:<b>{cmd}</b> type:{type?.Name} extensible:\n{ConvertMessage(cmd, message)}");
    }

    protected virtual void LogRequest(string source, string cmd, string extraInfo, Type? type, IMessage? message)
    {
        if (LogEnabled() && !IsIgnoreingCMDForLogging(cmd))
            Log.Info(
                $"[{source}] cmd:<b>{cmd}</b> type:{type?.Name} {extraInfo} extensible:\n{ConvertMessage(cmd, message)}"
            );
    }

    /// <summary>
    /// The limit is 64 &lt;&lt; 10 = 65536 bytes: a message of exactly that size is written out,
    /// one of 65537 becomes "(65537 bytes)". A null message doesn't match the pattern and goes on
    /// to ToDebugJson.
    /// </summary>
    protected string ConvertMessage(string cmd, IMessage? message) =>
        message?.CalculateSize() is > LargestLoggedMessage and var size
            ? $"({size} bytes)"
            : message.ToDebugJson(IsSingleLineCmdLogging(cmd) ? Formatting.None : Formatting.Indented);
}
