using System.Net.Sockets;
using System.Threading.Channels;
using Carrow;
using CarrowmoorDTO;
using Engine.Hosting;
using Google.Protobuf;
using Kestro.Networking;
using Kestro.Networking.Proto;
using Pexa.Meta.Network;

namespace Pexa.Servers;

/// <summary>The connection of one client. It handles the handshake, the login, and then the requests in the order in
/// which they arrive. A client that breaks the protocol is disconnected, with a line in the log.</summary>
sealed partial class MetaSession(MetaServer server, TcpClient client, int id)
{
    const int CompressionThreshold = 512;
    const int MaxUnsentBytes = 1 << 20;
    const int MaxCommandLength = 64;
    static readonly TimeSpan FarewellTime = TimeSpan.FromSeconds(2);

    readonly PacketEncoder _encoder = new(CarrowConfig.LargestInput, 2048);

    // Frames leave through a queue, so that a client that reads nothing holds up nobody else.
    readonly Channel<byte[]> _unsent = Channel.CreateUnbounded<byte[]>();
    int _unsentBytes;
    Timer? _deadline;
    bool _isOver;

    /// <summary>When the last packet came, in milliseconds since the machine has started.</summary>
    public long LastHeard { get; private set; } = Environment.TickCount64;

    public void Start()
    {
        client.NoDelay = true;
        var stream = client.GetStream();
        _deadline = new Timer(_ => client.Close(), null, server.Options.LoginTimeout, Timeout.InfiniteTimeSpan);
        // Both threads block. An asynchronous write would change the socket's mode while the other thread reads, which
        // can end that read with a false timeout.
        new Thread(() => Write(stream)) { IsBackground = true, Name = $"Meta session {id} writes" }.Start();
        new Thread(() => Read(stream)) { IsBackground = true, Name = $"Meta session {id} reads" }.Start();
    }

    public void Close()
    {
        _isOver = true;
        _unsent.Writer.TryComplete();
        _deadline?.Dispose();
        _deadline = null;
        _promoTimer?.Dispose();
        client.Close();
    }

    public void Kick(KickReason reason) => End(MSP.Event.KICK, new KickEvent { Reason = reason, Initiator = "server" });

    /// <summary>Sends a last event, and closes the connection once it is sent.</summary>
    public void End(MSP.Event name, IMessage payload)
    {
        Push(name, payload.ToByteString());
        _isOver = true;
        _unsent.Writer.TryComplete();
        _deadline?.Change(FarewellTime, Timeout.InfiniteTimeSpan);
        server.Forget(this);
    }

    public void Push(MSP.Event name, ByteString payload) =>
        Send(new ServerToClient { Cmd = MSPContainer.GetProtocolDefinition()[name].CommandString, Load = payload });

    public void Send(ServerToClient packet)
    {
        using var frame = new MemoryStream();
        _encoder.Write(packet, frame, CompressionThreshold);
        if (_isOver)
            return;
        if (Interlocked.Add(ref _unsentBytes, (int)frame.Length) <= MaxUnsentBytes)
            _unsent.Writer.TryWrite(frame.ToArray());
        else
            Close();
    }

    void Write(NetworkStream stream)
    {
        try
        {
            foreach (var frame in _unsent.Reader.ReadAllAsync().ToBlockingEnumerable())
            {
                stream.Write(frame);
                Interlocked.Add(ref _unsentBytes, -frame.Length);
            }

            // Closing with unread input would reset the connection, and the last event could be lost.
            stream.Socket.Shutdown(SocketShutdown.Send);
        }
        catch (Exception error) when (error is IOException or SocketException or ObjectDisposedException)
        {
            client.Close();
        }
    }

    void Read(NetworkStream stream)
    {
        try
        {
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
            if (client.Client?.Connected == true)
                Log.Warning($"Meta session {id} is cut off: {LogText.Short(error.Message)}");
        }
        finally
        {
            lock (server.Gate)
            {
                Close();
                server.Forget(this);
            }
        }
    }

    void Handle(ClientToServer packet)
    {
        if (packet.Cmd.Length > MaxCommandLength)
            throw new InvalidDataException("the name of a command is too long");
        if (server.Lag > TimeSpan.Zero)
            Thread.Sleep(server.Lag);
        lock (server.Gate)
        {
            if (_isOver)
                return;
            LastHeard = Environment.TickCount64;
            if (!_isGreeted)
                Greet(packet);
            else if (Login == null)
                LogIn(packet);
            else
                MetaHandlers.Answer(server, this, packet);
        }
    }
}
