/*
 * Puts a zone check in front of an SFSConnection and forwards nearly everything else to it. Init
 * hands over the configuration, Connect adds the address and starts connecting, and Update passes
 * each call on to the connection. Both send and SendAsync look at JoinedZone first and answer a
 * refused request themselves, without touching the inner connection. Connect and
 * TestKillConnection leave JoinedZone unchanged.
 */
namespace Kestro.Networking;

/// <summary>Owns a connection. Games that need more can derive from it. Requests are refused until the player has
/// joined the zone.</summary>
public class NetworkConnectionBase<TDefinition>
    where TDefinition : INetworkProtocolDefinitionContainer
{
    readonly INetworkEventFactory _networkEventFactory;
    readonly SFSConnection<TDefinition> _sfsConnection;

    public NetworkConnectionBase(TDefinition definition, INetworkEventFactory networkEventFactory)
    {
        _networkEventFactory = networkEventFactory;
        // LogEnabled is passed as a delegate, not as a value, so an override in a derived class
        // decides whenever the delegate is called.
        _sfsConnection = new SFSConnection<TDefinition>(definition, networkEventFactory, LogEnabled);
    }

    /// <summary>Whether the player has joined the zone. The owner sets it when the server has confirmed it.</summary>
    public bool JoinedZone { get; set; }

    public EventListener<ConnectionEvent> OnConnectionEvent => _sfsConnection.OnConnectionEvent;
    public TDefinition ProtocolDefinition => _sfsConnection.ProtocolDefinition;
    public SFSGameData UserData => _sfsConnection.UserData;
    public string Server => _sfsConnection.Server;
    public int TCPPort => _sfsConnection.TCPPort;
    public string? SessionToken => _sfsConnection.SessionToken;

    /// <summary>
    /// The order must match what the configuration deconstructs into. Server and port are not part
    /// of it; they arrive with Connect.
    /// </summary>
    public void Init(SFSConfiguration configuration) =>
        (
            _sfsConnection.Protocol,
            _sfsConnection.Data,
            _sfsConnection.Zone,
            _sfsConnection.Version,
            _sfsConnection.Timeout
        ) = configuration;

    public void Connect(string serverIP, int port)
    {
        // Both must be set before the log line, which reads them back through the inner
        // connection, and before Connect is called without arguments.
        _sfsConnection.Server = serverIP;
        _sfsConnection.TCPPort = port;
        Log.Info($"Start Connecting IP:{Server} Port:{TCPPort}");
        _sfsConnection.Connect();
    }

    public void Update() => _sfsConnection.Update();

    public virtual int send(
        string cmd,
        IMessage message,
        float timeout,
        Action<NetworkEvent>? callback = null,
        object? data = null
    )
    {
        if (JoinedZone)
            return _sfsConnection.send(cmd, message, timeout, callback, data);
        // Logged even when there is no callback, since the sender then gets only the -1.
        Log.Error(TooEarly(cmd));
        if (callback == null)
            return -1;
        var definition = ProtocolDefinition.GetRequestDefinition(cmd);
        // The callback runs before send returns, so the caller can't yet have stored the return
        // value. The event carries the caller's data, by which the request can be recognised.
        callback.InvokeSafe(_networkEventFactory.CreateDeniedEvent(data, "cannot call before join_zone", definition));
        return -1;
    }

    /// <summary>
    /// A refusal comes back as an already completed task holding a Fail, so awaiting it throws
    /// nothing, and no log entry is written here.
    /// </summary>
    public virtual Task<RequestResult> SendAsync(string cmd, IMessage message, bool useUDP = false) =>
        JoinedZone
            ? _sfsConnection.SendAsync(cmd, message, useUDP)
            : Task.FromResult<RequestResult>(new RequestResult.Fail(TooEarly(cmd)));

    static string TooEarly(string cmd) => $"Cannot send request before join_zone cmd={cmd}";

    public virtual void RemoveCallbacks(Action<NetworkEvent> callback) => _sfsConnection.RemoveCallbacks(callback);

    public virtual void RemoveCallbacks(object target) => _sfsConnection.RemoveCallbacks(target);

    public virtual void cancelAllRequests() => _sfsConnection.cancelAllRequests();

    public virtual bool LogEnabled() => true;

    public void TestKillConnection() => _sfsConnection.Disconnect();

    public void SetIgnoredCMDForLogging(IEnumerable<string> commands) =>
        _sfsConnection.SetIgnoredCMDForLogging(commands);

    public void SetSingleLineCmdsLogging(IEnumerable<string> commands) =>
        _sfsConnection.SetSingleLineCmdsLogging(commands);
}
