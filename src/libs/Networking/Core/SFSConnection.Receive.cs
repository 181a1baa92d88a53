/*
 * Reacts to what the transport reports while Update runs. OnConnect starts the handshake, and
 * OnPacket then picks a handler by _status, which the handlers move on from HANDSHAKE to LOGIN to
 * ACTIVE. In ACTIVE, a packet with id 0 is raised as a server event, and one with another id is
 * matched with _requestHistory to call back the sender. A refused handshake or login ends the
 * connection.
 */
using Kestro.GameMessages;

namespace Kestro.Networking;

public partial class SFSConnection<TDefinition>
{
    const int LongestLoggedName = 100;

    public virtual void OnConnect()
    {
        // In another status OnPacket would not pass the answer on to HandleHandshake.
        _status = Status.HANDSHAKE;
        _carrowClient.Write(Protocol.PackObject(HANDSHAKE, new HandshakeRequest { Id = Config.HandshakeId }));
    }

    public virtual void OnConnectFail()
    {
        _status = Status.DISCONNECT;
        OnConnectionEvent.callEvent(ConnectionEvent.CONNECTION_ERROR);
    }

    public virtual void OnDisconnect()
    {
        _status = Status.DISCONNECT;
        OnConnectionEvent.callEvent(ConnectionEvent.CONNECTION_LOST);
    }

    public virtual void OnPacket(ServerToClient packet)
    {
        switch (_status)
        {
            case Status.HANDSHAKE:
                HandleHandshake(packet);
                break;
            case Status.LOGIN:
                HandleLogin(packet);
                break;
            case Status.ACTIVE:
                HandlePacket(packet);
                break;
            default:
                Log.Warning($"Connection status: {_status} -> received packet {packet.Cmd} is ignored");
                break;
        }
    }

    void HandleHandshake(ServerToClient packet)
    {
        // Null covers both a refused handshake and an answer that Parse can't read, so the check
        // below handles the two alike.
        _handshake = IsRefused(packet, HANDSHAKE, "Handshake")
            ? null
            : (HandshakeResponse?)Parse(HANDSHAKE, packet.Load, typeof(HandshakeResponse));
        if (_handshake == null)
        {
            OnConnectionEvent.callEvent(ConnectionEvent.CONNECTION_ERROR);
            Disconnect();
            return;
        }
        // The status and the threshold must be set before the event: a listener may call
        // RequestLogin from it, which throws unless the status is LOGIN.
        _status = Status.LOGIN;
        _carrowClient.UpdateCompressionThreshold(_handshake.CompressionThreshold);
        OnConnectionEvent.callEvent(ConnectionEvent.CONNECTION);
    }

    void HandleLogin(ServerToClient packet)
    {
        if (IsRefused(packet, LOGIN, "Login"))
        {
            // A packet with a wrong command also ends up here, so the reported error code can be
            // 0.
            OnConnectionEvent.callEvent(
                ConnectionEvent.LOGIN_ERROR,
                CreateLoginErrorEvent(packet.ErrorCode, packet.ErrorMessage)
            );
            Disconnect();
            return;
        }
        _status = Status.ACTIVE;
        OnConnectionEvent.callEvent(ConnectionEvent.LOGIN);
    }

    /// <summary>
    /// Logs the reason when it returns true. The command is checked first, so an error code only
    /// counts in an answer to this step: a LOGIN packet during the handshake is refused even with
    /// code 0.
    /// </summary>
    bool IsRefused(ServerToClient packet, string cmd, string step)
    {
        if (packet.Cmd != cmd)
            Log.Error($"Invalid cmd {packet.Cmd} received in state {_status}");
        else if (packet.ErrorCode != 0)
            Log.Error($"{step} error: code={packet.ErrorCode} message={packet.ErrorMessage}");
        else
            return false;
        return true;
    }

    void HandlePacket(ServerToClient packet)
    {
        var cmd = packet.Cmd;
        var id = packet.Id;
        // The definitions ignore the case of names, but the protocol only uses lower case.
        if (
            cmd != cmd.ToLowerInvariant()
            || !(id == 0 ? ProtocolDefinition.IsEventDefined(cmd) : ProtocolDefinition.IsRequestDefined(cmd))
        )
        {
            // Math.Min keeps the range valid for short names: 20 characters are logged in full,
            // 250 are cut to 100.
            Log.Error($"{cmd[..Math.Min(cmd.Length, LongestLoggedName)]} is not defined.");
            return;
        }
        NetworkProtocolDefinition definition =
            id == 0 ? ProtocolDefinition.GetEventDefinition(cmd) : ProtocolDefinition.GetRequestDefinition(cmd);
        // Null for an answer means that no request with this id is pending, for example because
        // SendAsync sent it, which records nothing.
        var request = _requestHistory.GetRequest(id);
        // Returning before RemoveRequest leaves the request pending with its time-out running, so
        // its sender still hears of an end.
        if (request != null && request.cmd != cmd)
        {
            Log.Error($"The answer to {request.cmd} (id={id}) came as {cmd} and is dropped.");
            return;
        }
        // This runs even if no request was found, so the preprocessor also sees late answers. A
        // packet with an error code isn't parsed and gives a null message.
        var message = packet.ErrorCode == 0 ? Parse(cmd, packet.Load, definition.ResponseType!) : null;
        // Stopping the time-out before the callback runs keeps the sender from being called twice,
        // once with the answer and once by the time-out.
        _requestHistory.RemoveRequest(id, stopTimeout: true);
        var e = _networkEventFactory.Create(
            message,
            packet.ErrorCode,
            packet.ErrorMessage,
            id,
            request?.data,
            definition
        );
        if (id == 0)
        {
            LogEvent(cmd, definition.ResponseType, message);
            OnServerEvent.callEvent(cmd, e);
        }
        else if (request != null)
        {
            LogRequest("Server Response", cmd, $"session_request_id:{id}", definition.ResponseType, message);
            GameMessenger.SendMessageInstantly(new FinishedRequestMessage(e));
            request.Invoke(e);
        }
        else
        {
            var content = LogEnabled() ? ConvertMessage(cmd, message) : "";
            Log.Info(
                $"The received request not found in history: cmd={cmd} id={id} "
                    + $"type:{definition.ResponseType?.Name} extensible:\n{content}"
            );
        }
    }

    /// <summary>Parses a message; returns null if that fails, so that the sender of the request is still
    /// notified.</summary>
    IMessage? Parse(string cmd, ByteString load, Type type)
    {
        try
        {
            // The preprocessor runs inside the try block, so its exceptions also end as a null
            // message. Without one, the load is parsed as it came.
            return IMessageExtensions.FromBinary(
                _responsePreprocessor?.PreprocessExtensionResponse(cmd, load) ?? load,
                type
            );
        }
        catch (Exception error)
        {
            Log.Error(
                $"Error: Cannot parse proto for cmd: {cmd} Proto on Client or Server is very likely out of date. "
                    + $"Or request should have [state_change] in *.proto\nOriginal Error: {error.Message}"
            );
            Log.Exception(error);
            return null;
        }
    }

    public virtual void OnLogMessage(CarrowLogLevel level, string message)
    {
        var line = $"[CARROW {level}] {message}";
        // Errors and warnings are logged even when LogEnabled is false; the other levels depend on
        // it.
        if (level == CarrowLogLevel.ERROR)
            Log.Error(line);
        else if (level == CarrowLogLevel.WARN)
            Log.Warning(line);
        else if (LogEnabled())
            Log.Info(line);
    }

    public virtual void OnLogException(Exception error) => OnLogMessage(CarrowLogLevel.ERROR, error.ToString());
}
