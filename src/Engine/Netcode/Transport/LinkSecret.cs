using System.Buffers.Binary;
using System.Security.Cryptography;

namespace Engine.Netcode;

/// <summary>A number that the client chooses for its link, and that stands at the end of all packets of both sides.
/// Whoever only knows the address of a player can't send packets in their name. Whoever can read the packets can read
/// the secret.</summary>
sealed class LinkSecret
{
    const int Bytes = sizeof(ulong);

    readonly ulong secret;
    byte[] buffer = new byte[Packets.MaxBytes + Bytes];

    LinkSecret(ulong secret) => this.secret = secret;

    public static LinkSecret New() => new(BitConverter.ToUInt64(RandomNumberGenerator.GetBytes(Bytes)));

    /// <summary>Reads the secret of a client's first packet.</summary>
    public static LinkSecret Of(ReadOnlySpan<byte> packet) => new(packet.Length < Bytes ? 0 : EndOf(packet));

    /// <summary>Returns a packet with the secret at its end. It is valid until the next call.</summary>
    public ReadOnlySpan<byte> Append(ReadOnlySpan<byte> packet)
    {
        var length = packet.Length + Bytes;
        if (buffer.Length < length)
            buffer = new byte[length];
        packet.CopyTo(buffer);
        BinaryPrimitives.WriteUInt64LittleEndian(buffer.AsSpan(packet.Length), secret);
        return buffer.AsSpan(0, length);
    }

    /// <summary>Removes the secret from a packet that has arrived. Returns false if the packet has another
    /// one.</summary>
    public bool TryOpen(ref ReadOnlySpan<byte> packet)
    {
        if (packet.Length < Bytes || EndOf(packet) != secret)
            return false;
        packet = packet[..^Bytes];
        return true;
    }

    static ulong EndOf(ReadOnlySpan<byte> packet) => BinaryPrimitives.ReadUInt64LittleEndian(packet[^Bytes..]);
}
