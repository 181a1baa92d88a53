using System.Buffers.Binary;
using System.Numerics;

namespace Engine.Netcode;

/// <summary>Splits a packed snapshot into packets, and joins these again. Packets can overtake each other, so several
/// snapshots can be incomplete at the same time.</summary>
sealed class SnapshotParts
{
    /// <summary>Size of a packet's header: kind, tick, index of the part, number of parts, and checksum.</summary>
    const int HeadBytes = 11;
    const int ChecksumAt = HeadBytes - sizeof(uint);
    const int MaxParts = 128;
    public const int PartBytes = Packets.MaxBytes - HeadBytes;

    sealed class Assembly
    {
        public NetworkTick Tick;
        public int Parts,
            Length;
        public UInt128 Arrived;
        public byte[] Bytes = [];
    }

    readonly Assembly[] assemblies = [new(), new(), new(), new(), new()];

    /// <summary>Writes a part of a snapshot into a packet, and returns the packet's length.</summary>
    public static int Write(Span<byte> packet, NetworkTick tick, int index, int count, ReadOnlySpan<byte> snapshot)
    {
        if (count > MaxParts)
            throw new InvalidOperationException($"A snapshot of {snapshot.Length} bytes is too large to be sent.");

        var part = snapshot[(index * PartBytes)..Math.Min(snapshot.Length, (index + 1) * PartBytes)];
        packet[0] = (byte)PacketKind.SnapshotPart;
        BinaryPrimitives.WriteUInt32LittleEndian(packet[1..], tick.Raw);
        packet[5] = (byte)index;
        packet[6] = (byte)count;
        part.CopyTo(packet[HeadBytes..]);
        var length = HeadBytes + part.Length;
        BinaryPrimitives.WriteUInt32LittleEndian(packet[ChecksumAt..], Checksum(packet[..length]));
        return length;
    }

    /// <summary>Returns the checksum of a packet without the field for it. A snapshot changes whole entities, so a single
    /// wrong bit could leave a world that no system can run.</summary>
    static uint Checksum(ReadOnlySpan<byte> packet)
    {
        var sum = 0u;
        foreach (var value in packet[..ChecksumAt])
            sum = BitOperations.Crc32C(sum, value);
        foreach (var value in packet[HeadBytes..])
            sum = BitOperations.Crc32C(sum, value);
        return sum;
    }

    /// <summary>Adds a received part. One that was damaged on the way counts as lost. Returns false if the packet is
    /// invalid.</summary>
    /// <param name="whole">The complete snapshot if this was the last missing part, otherwise empty.</param>
    public bool TryAdd(ReadOnlySpan<byte> packet, out NetworkTick tick, out ReadOnlySpan<byte> whole)
    {
        tick = default;
        whole = default;
        if (packet.Length is <= HeadBytes or > Packets.MaxBytes)
            return false;
        if (BinaryPrimitives.ReadUInt32LittleEndian(packet[ChecksumAt..]) != Checksum(packet))
            return true;

        tick = NetworkTick.FromRaw(BinaryPrimitives.ReadUInt32LittleEndian(packet[1..]));
        int index = packet[5],
            count = packet[6];
        var part = packet[HeadBytes..];
        var isLast = index == count - 1;
        if (!tick.IsValid || index >= count || count > MaxParts || !isLast && part.Length != PartBytes)
            return false;

        var assembly = assemblies[tick.Index % assemblies.Length];
        // A part that is too late must not delete what has arrived of a newer snapshot.
        if (assembly.Tick.IsValid && assembly.Tick.IsNewerThan(tick))
            return true;
        if (assembly.Tick != tick)
            Start(assembly, tick, count);
        if (assembly.Parts != count)
            return false;

        part.CopyTo(assembly.Bytes.AsSpan(index * PartBytes));
        assembly.Arrived |= UInt128.One << index;
        if (isLast)
            assembly.Length = index * PartBytes + part.Length;
        if ((int)UInt128.PopCount(assembly.Arrived) == count)
            whole = assembly.Bytes.AsSpan(0, assembly.Length);
        return true;
    }

    public void Clear()
    {
        foreach (var assembly in assemblies)
            assembly.Tick = default;
    }

    static void Start(Assembly assembly, NetworkTick tick, int count)
    {
        assembly.Tick = tick;
        assembly.Parts = count;
        assembly.Arrived = 0;
        if (assembly.Bytes.Length < count * PartBytes)
            assembly.Bytes = new byte[2 * count * PartBytes];
    }
}
