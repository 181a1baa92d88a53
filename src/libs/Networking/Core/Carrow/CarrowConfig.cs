namespace Carrow;

/// <summary>One for a client and all its connections. The address may change between connections.</summary>
public sealed class CarrowConfig
{
    /// <summary>No frame of a server is larger. The limit of what the client sends is far below.</summary>
    public const int LargestInput = 64 << 20;

    volatile string handshakeId = "AMET-XHGUFF-3",
        host = "127.0.0.1";
    volatile int port = 9933;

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
        get => handshakeId;
        set => handshakeId = value;
    }
    public string Host
    {
        get => host;
        set => host = value;
    }
    public int Port
    {
        get => port;
        set => port = value;
    }
}
