/*
 * Holds the state of a session and sends its messages. The order is Connect, the handshake,
 * RequestLogin once the CONNECTION event has come, and normal traffic after the LOGIN event;
 * Update must keep running, since it delivers the packets that move _status on. send records each
 * request in _requestHistory, where the answer or the time-out finds its callback, while SendAsync
 * only writes the envelope. _handshake decides whether send may write, _status how a received
 * packet is treated.
 */
using Kestro.GameMessages;

namespace Kestro.Networking;

/// <summary>Session with the meta server: a handshake, the login, then requests and events. All received data is
/// processed on the main thread, in <see cref="Update"/>.</summary>
public partial class SFSConnection<TDefinition> : AbstractConnection<TDefinition>, CarrowEventConsumer
    where TDefinition : INetworkProtocolDefinitionContainer
{
    public const string HANDSHAKE = "HANDSHAKE",
        LOGIN = "LOGIN";

    /// <summary>
    /// A session passes through HANDSHAKE, LOGIN and ACTIVE in this order. A failed connection,
    /// handshake or login leads to DISCONNECT, where packets are ignored.
    /// </summary>
    enum Status
    {
        HANDSHAKE,
        LOGIN,
        ACTIVE,
        DISCONNECT,
    }

    readonly CarrowClient _carrowClient = new(new CarrowConfig());
    /// <summary>
    /// Null until the server's handshake has been accepted and parsed; Connect clears it again. The
    /// session properties below read it and fall back to null or 0.
    /// </summary>
    HandshakeResponse? _handshake;
    Status _status = Status.DISCONNECT;
    IResponsePreprocessor? _responsePreprocessor;

    public SFSConnection(TDefinition definition, INetworkEventFactory networkEventFactory, Func<bool>? canLog = null)
        : base(definition, networkEventFactory, canLog) { }

    /// <summary>Raised when the client has ended the connection itself.</summary>
    public event Action? Disconnected;

    public override string Server
    {
        get => Config.Host;
        set => Config.Host = value;
    }
    public override int TCPPort
    {
        get => Config.Port;
        set => Config.Port = value;
    }
    public CarrowConfig Config => _carrowClient.Config;
    public string? SessionToken => _handshake?.SessionToken;
    public int UserId => _handshake?.SessionId ?? 0;
    public int ServerCompressionThreshold => _handshake?.CompressionThreshold ?? 0;
    public string? AddressDetectedByServer => _handshake?.DetectedAddress;
    /// <summary>
    /// Becomes true with the handshake, one step before IsConnectionActive, which also needs the
    /// login.
    /// </summary>
    public bool CanSend => _handshake != null;

    public bool IsConnectionActive() => _status == Status.ACTIVE;

    public void SetPreprocessor(IResponsePreprocessor? preprocessor) => _responsePreprocessor = preprocessor;

    public override void Connect()
    {
        // Without the old handshake, send denies requests until the new one has been accepted.
        _handshake = null;
        _status = Status.DISCONNECT;
        _carrowClient.Connect();
    }

    /// <summary>Ends the connection. Pending requests end by their time-outs, unless the owner cancels them.</summary>
    public override void Disconnect()
    {
        // Set first, so that listeners of Disconnected already find the session inactive and
        // packets that still arrive are ignored.
        _status = Status.DISCONNECT;
        _carrowClient.Disconnect();
        Disconnected.InvokeSafe();
    }

    public override void Update() => _carrowClient.ProcessEvents(this);

    /// <summary>
    /// Returns the id of the envelope, or -1 if the request was denied. In that case the callback
    /// has already run when this method returns.
    /// </summary>
    public override int send(
        string cmd,
        IMessage message,
        float timeout,
        Action<NetworkEvent>? callback = null,
        object? data = null
    )
    {
        if (!CanSend)
            return Deny(cmd, "cannot send, connection is not established", callback, data);
        // Packing takes a number from the shared counter, so a request that is denied below leaves
        // a gap in the ids.
        var envelope = Protocol.PackObject(cmd, message);
        // The type of the message is only compared with the definition while logging is on;
        // SendAsync compares it on each call.
        if (LogEnabled())
        {
            var expected = ProtocolDefinition.GetRequestDefinition(cmd).SendType;
            if (expected != message.GetType())
            {
                var mistake =
                    $"Connection Send: sending wrong type with cmd={cmd}\nExcpected: {expected?.Name} but got: {message.GetType().Name}";
                Log.Error(mistake);
                return Deny(cmd, mistake, callback, data);
            }
            LogRequest("Client SFS.send", cmd, $"session_request_id:{envelope.Id}", message.GetType(), message);
        }
        return SendInternal(envelope, timeout, callback, data);
    }

    /// <summary>
    /// Answers the caller at once with a denied event that carries its own data. Nothing enters the
    /// history, so no time-out follows.
    /// </summary>
    int Deny(string cmd, string reason, Action<NetworkEvent>? callback, object? data)
    {
        callback.InvokeSafe(
            _networkEventFactory.CreateDeniedEvent(data, reason, ProtocolDefinition.GetRequestDefinition(cmd))
        );
        return -1;
    }

    int SendInternal(ClientToServer envelope, float timeout, Action<NetworkEvent>? callback, object? data)
    {
        var id = envelope.Id;
        var request = new RequestObject(envelope.Cmd, callback, data);
        // The time-out finds the request by its id, the same key that an answer uses, so whichever
        // comes first settles it.
        request.StartTimeoutCoroutine(() => onRequestTimeout(id), timeout);
        // The request must be in the history before the envelope is written, or its answer could
        // not be matched to a callback.
        _requestHistory.AddRequest(id, request);
        GameMessenger.SendMessageInstantly(new StartRequestMessage(id, envelope.Cmd));
        _carrowClient.Write(envelope);
        return id;
    }

    /// <summary>Sends a message without waiting for an answer. The returned task is already completed.</summary>
    public override Task<RequestResult> SendAsync(string cmd, IMessage message, bool useUDP = false)
    {
        // Stricter than send, which is content with a handshake: here the login must have
        // succeeded too.
        if (!IsConnectionActive())
            return Task.FromResult<RequestResult>(new RequestResult.Fail("Sfs connection closed"));
        var expected = ProtocolDefinition.GetRequestDefinition(cmd).SendType;
        if (expected != message.GetType())
            return Task.FromResult<RequestResult>(
                new RequestResult.Fail(
                    $"Connection Send: sending wrong type with cmd={cmd}\nExpected: {expected?.Name} but got: {message.GetType().Name}"
                )
            );
        try
        {
            var envelope = Protocol.PackObject(cmd, message);
            _carrowClient.Write(envelope);
            return Task.FromResult<RequestResult>(new RequestResult.Success(envelope.Id));
        }
        catch (Exception error)
        {
            // The refusals above return a Fail, but an error while packing or writing faults the
            // task. A caller must handle both.
            return Task.FromException<RequestResult>(new RequestResult.Fail.Exception(error.Message));
        }
    }

    public override void RequestLogin(JObject? extraData = null, string[]? ignoredSystemIds = null)
    {
        // Allowed only after the handshake, which supplies the session token, and before the login
        // is accepted.
        if (_status != Status.LOGIN)
            throw new InvalidOperationException($"LOGIN is not allowed in status {_status}");
        RequestLogin(Protocol.GetLoginRequest(SessionToken, Data.Auth.Login, Version, extraData, ignoredSystemIds));
    }

    /// <summary>
    /// Bypasses the history, so there is no callback and no time-out. HandleLogin recognises the
    /// answer by the status and the command, not by an id.
    /// </summary>
    public void RequestLogin(IMessage message) => _carrowClient.Write(Protocol.PackObject(LOGIN, message));
}
