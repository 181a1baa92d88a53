namespace Carrow;

/// <summary>Settings of a client, shared by all its connections. The address may change between connections.</summary>
public sealed class CarrowConfig
{
    /// <summary>Largest accepted message in bytes. The limit for sent messages is much lower.</summary>
    public const int LargestInput = 64 << 20;

    volatile string _handshakeId = "AMET-XHGUFF-3",
        _host = "127.0.0.1";
    volatile int _port = 9933;

    public int InitialCompressionThreshold = 256;
    public int MaxPacketSize = 1_000_000;
    public int MaxInputPacketSize = LargestInput;
    public int MaxOutputPacketQueueSize = 1000;
    public int MaxEventQueueSize = 1000;
    public int CopyBufferSize = 2048;
    public int PacketEncoderInitialBufferCapacity = 2048;
    public int PacketDecoderInitialBufferCapacity = 2048;

    public string HandshakeId
    {
        get => _handshakeId;
        set => _handshakeId = value;
    }
    public string Host
    {
        get => _host;
        set => _host = value;
    }
    public int Port
    {
        get => _port;
        set => _port = value;
    }
}
