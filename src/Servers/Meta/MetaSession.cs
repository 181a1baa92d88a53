using System.Net.Sockets;
using Carrow;
using CarrowmoorDTO;
using Engine.Hosting;
using Google.Protobuf;
using Kestro.Networking;
using Kestro.Networking.Proto;
using Newtonsoft.Json.Linq;

namespace Pexa.Servers;

/// <summary>One client: handshake, login, and then its requests in the order in which they come. Whoever breaks the protocol is cut off
/// with a line in the log.</summary>
sealed class MetaSession(MetaServer server, TcpClient client, int id)
{
    /// <summary>A client that takes no answers must not hold up the others for longer.</summary>
    const int SendTimeout = 1000;
    const int CompressionThreshold = 512;

    readonly string token = Guid.NewGuid().ToString("N");
    readonly PacketEncoder encoder = new(CarrowConfig.LargestInput, 2048);
    bool greeted;

    /// <summary>Who it is, once that is known.</summary>
    public string? Login { get; private set; }
    public long? PlayerId { get; set; }

    public void Start() => new Thread(Serve) { IsBackground = true, Name = $"Meta session {id}" }.Start();

    public void Close() => client.Close();

    void Serve()
    {
        try
        {
            client.NoDelay = true;
            client.SendTimeout = SendTimeout;
            var stream = client.GetStream();
            var decoder = new PacketDecoder(2048, 2048, maxPacketSize: 4 << 20);
            while (true)
                Handle(decoder.Read(stream, ClientToServer.Parser));
        }
        catch (EndOfStreamException)
        {
            // The client has gone.
        }
        catch (Exception error)
        {
            if (client.Connected)
                Log.Warning($"Meta session {id} is cut off: {error.Message}");
        }
        finally
        {
            Close();
            server.Forget(this);
        }
    }

    void Handle(ClientToServer packet)
    {
        lock (server.Gate)
        {
            if (!greeted)
                Greet(packet);
            else if (Login == null)
                LogIn(packet);
            else
                Send(MetaHandlers.Answer(new MetaCall(server.Players, this), packet));
        }
    }

    void Greet(ClientToServer packet)
    {
        if (
            packet.Cmd != "HANDSHAKE"
            || HandshakeRequest.Parser.ParseFrom(packet.Load).Id != new CarrowConfig().HandshakeId
        )
            throw new InvalidDataException("it doesn't speak our protocol");
        greeted = true;
        Reply(
            packet,
            new HandshakeResponse
            {
                SessionId = id,
                SessionToken = token,
                CompressionThreshold = CompressionThreshold,
                DetectedAddress = $"{client.Client.RemoteEndPoint}",
            }
        );
    }

    void LogIn(ClientToServer packet)
    {
        if (packet.Cmd != "LOGIN")
            throw new InvalidDataException($"{packet.Cmd} came before the login");
        if (
            LoginRequest.Parser.ParseFrom(packet.Load).PrimaryAuthToken is not { Type: AuthType.Device } device
            || JObject.Parse(device.Data) is not { } data
            || (string?)data["login"] is not { Length: > 0 } login
            || (string?)data["password"] != SFSProtocol.CreateAuthPassword(token, login)
        )
        {
            Send(
                new ServerToClient
                {
                    Id = packet.Id,
                    Cmd = packet.Cmd,
                    ErrorCode = (int)RequestErrorCode.InvalidLoginOrPassword,
                    ErrorMessage = "Invalid login or password",
                }
            );
            return;
        }
        Login = login;
        PlayerId = server.Players.FindPlayer(login);
        server.KickOthers(this);
        Reply(packet, null);
        Push(
            "join_zone",
            new JoinZoneEvent
            {
                PlayerExists = PlayerId != null,
                Timestamp = ServerClock.Now,
                AuthStatus = AuthStatus.Success,
            }
        );
    }

    public void Kick()
    {
        Push("kick", new KickEvent { Reason = KickReason.AnotherSessionLogin, Initiator = "server" });
        Close();
    }

    /// <summary>An event of the server.</summary>
    public void Push(string cmd, IMessage load) => Send(new ServerToClient { Cmd = cmd, Load = load.ToByteString() });

    void Reply(ClientToServer packet, IMessage? load) =>
        Send(
            new ServerToClient
            {
                Id = packet.Id,
                Cmd = packet.Cmd,
                Load = load?.ToByteString() ?? ByteString.Empty,
            }
        );

    void Send(ServerToClient packet)
    {
        try
        {
            encoder.Write(packet, client.GetStream(), CompressionThreshold);
        }
        catch (Exception error) when (error is IOException or InvalidOperationException)
        {
            Close();
        }
    }
}
