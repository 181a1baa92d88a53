using System.Buffers.Binary;
using System.Diagnostics;
using System.Net;
using System.Security.Cryptography;
using Engine.Hosting;
using LiteNetLib;
using LiteNetLib.Layers;

namespace Engine.Netcode;

/// <summary>Lets the links of a socket hear only their other ends. A client chooses a number for its link, the secret,
/// and whatever both sides send ends with it. Whoever only knows the address of a player can neither send packets in
/// their name nor end their link. Whoever can read the packets can read the secret.</summary>
sealed class LinkGuard(bool isServer) : PacketLayerBase(Bytes)
{
    public const int Bytes = sizeof(ulong);

    /// <summary>After so long without a word from the server a client believes anybody who says that the link is gone. The
    /// library sends at least one packet a second.</summary>
    static readonly TimeSpan Silence = TimeSpan.FromSeconds(1.5);

    /// <summary>The library's mark of a packet that says so, and the bits of the first byte in which it stands.</summary>
    const byte PeerNotFound = 15,
        Kind = 0x1f;

    /// <summary>When the last packet with the secret came; 0 before the first one.</summary>
    long heard;

    /// <summary>The secret of a client. A server has none of its own.</summary>
    public ulong Secret { get; } = isServer ? 0 : BitConverter.ToUInt64(RandomNumberGenerator.GetBytes(Bytes));

    public override void ProcessInboundPacket(ref IPEndPoint from, ref byte[] data, ref int length)
    {
        // A stranger can only ask for a link. The secret stays at the end of the request, where the server reads it.
        if (isServer && from is not LiteNetPeer)
            return;

        var secret = SecretOf(from);
        if (length >= Bytes && secret == BinaryPrimitives.ReadUInt64LittleEndian(data.AsSpan(length - Bytes)))
        {
            length -= Bytes;
            heard = Stopwatch.GetTimestamp();
            if (from is LiteNetPeer { Tag: Link link })
                link.HasAnswered = true;
            return;
        }

        // A server may refuse a client without the secret, and doesn't have it for one who has come to another address.
        var isForgotten = length > 0 && (data[0] & Kind) == PeerNotFound;
        if (!isServer && (heard == 0 || isForgotten && Stopwatch.GetElapsedTime(heard) > Silence))
            return;
        length = 0;
        if (secret != null)
            Log.Counted(LogLevel.Warning, "A match socket has dropped a packet that a stranger sent in a peer's name");
    }

    public override void ProcessOutBoundPacket(ref IPEndPoint to, ref byte[] data, ref int offset, ref int length)
    {
        if (SecretOf(to) is not { } secret)
            return;
        BinaryPrimitives.WriteUInt64LittleEndian(data.AsSpan(offset + length), secret);
        length += Bytes;
    }

    ulong? SecretOf(IPEndPoint address) =>
        !isServer ? Secret
        : address is LiteNetPeer { Tag: Link link } ? link.Secret
        : null;

    /// <summary>What a socket knows of a peer.</summary>
    public sealed record Link(int Number, ulong Secret)
    {
        /// <summary>Whether the peer has sent anything since it asked for the link.</summary>
        public bool HasAnswered { get; set; }
    }
}
