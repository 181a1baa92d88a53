/*
 * Sets up the base connection with the game's protocol, zone and logging, and adds common error
 * handling to what is sent. Initialize supplies the error handler, and Tick has to be called
 * regularly, since it drives the base class's Update. To reconnect, call Connect with an address
 * again on the same object.
 */
using Google.Protobuf;
using Newtonsoft.Json.Linq;

namespace Pexa.Meta.Network;

/// <summary>The game's connection to the meta server. There is one object for the whole session, which also
/// reconnects.</summary>
public sealed class PexaSFSConnection : SFSConnection<IAProtocolDefinition>, IInitializable, ITickable, IDisposable
{
    const string ZoneName = "pexa";
    const int ProtocolVersion = 1;

    /// <summary>
    /// Resolved in Initialize and not in the constructor, so this object can be built before the
    /// handler exists.
    /// </summary>
    readonly Lazy<IRequestErrorHandler> _errorHandler;

    public PexaSFSConnection(
        SFSProtocol protocol,
        IAuthManager authManager,
        IAProtocolDefinition definition,
        INetworkEventFactory networkEventFactory,
        Lazy<IRequestErrorHandler> errorHandler,
        IAppSettings<LogSettings> logSettings
    )
        : base(definition, networkEventFactory, () => logSettings.Settings.Flags.network)
    {
        _errorHandler = errorHandler;
        Protocol = protocol;
        Data = new SFSGameData(authManager);
        Zone = ZoneName;
        Version = ProtocolVersion;
        SetIgnoredCMDForLogging(logSettings.Settings.IgnoredCmdForLogging);
        SetSingleLineCmdsLogging(logSettings.Settings.SingleLineCmdLogging);
    }

    public bool HasOpenRequests => _requestHistory.Count > 0;

    public void Initialize() => SetErrorHandler(_errorHandler.Value);

    public void Tick() => Update();

    public void Connect(string ip, int port)
    {
        // The old link is closed before the address changes. The Connect without parameters then
        // uses the new Server and TCPPort.
        Disconnect();
        Server = ip;
        TCPPort = port;
        Connect();
    }

    public void Login(JObject? extraData) => RequestLogin(extraData);

    public override int send(
        string cmd,
        IMessage message,
        float timeout,
        Action<NetworkEvent>? callback = null,
        object? data = null
    )
    {
        // Appended after the caller's callback, so the caller can handle its own errors before the
        // common handler sees the event. Without a callback, the common handler runs alone.
        if (ShouldHandleErrors(cmd))
            callback += HandleCommonErrors;
        return base.send(cmd, message, timeout, callback, data);
    }

    public void LogOfflineRequest(string source, string cmd, long stateId, IMessage message) =>
        LogRequest(source, cmd, $"state_id:{stateId}", message.GetType(), message);

    /// <summary>Disconnects at the end of the session. Callers who still wait for an answer aren't notified, since they
    /// end with the session too.</summary>
    public void Dispose()
    {
        // Cleared before the disconnect, so that it finds no open requests whose callers it could
        // notify.
        _requestHistory.Clear();
        Disconnect();
    }
}
