using System.Numerics;

namespace Engine.Netcode;

/// <summary>Writes bits, the lowest first, so that whole words are stored as little-endian numbers. Its memory grows
/// when needed. Reuse the writer, to avoid allocations.</summary>
public sealed class BitWriter
{
    byte[] bytes = new byte[2048];
    int length;
    ulong pending;
    int pendingBits;

    public int BitCount => length * 8 + pendingBits;

    public void Clear()
    {
        length = 0;
        pending = 0;
        pendingBits = 0;
    }

    /// <summary>Writes the lowest bits of a value, up to 32.</summary>
    public void Bits(uint value, int count)
    {
        pending |= (value & (1ul << count) - 1) << pendingBits;
        pendingBits += count;
        if (pendingBits < 32)
            return;

        Spill();
        length += 4;
        pending >>= 32;
        pendingBits -= 32;
    }

    /// <summary>Writes a bit and returns it, so that what depends on it can follow in an <c>if</c>.</summary>
    public bool Bit(bool value)
    {
        Bits(value ? 1u : 0, 1);
        return value;
    }

    public void Word(int value) => Bits((uint)value, 32);

    public void Tick(NetworkTick tick) => Bits(tick.Raw, 32);

    /// <summary>Writes a number so that small ones take few bits. 0 takes a single bit.</summary>
    public void Packed(uint value)
    {
        var size = 0;
        while (size < PackedSizes.Last && value >= PackedSizes.Firsts[size + 1])
            size++;

        Bits((1u << size) - 1, Math.Min(size + 1, PackedSizes.Last));
        Bits(value - PackedSizes.Firsts[size], PackedSizes.Widths[size]);
    }

    /// <summary>Writes a whole number as its difference from a number that the reader knows.</summary>
    public void Delta(int value, int baseline)
    {
        var distance = baseline - value;
        Packed((uint)(distance << 1 ^ distance >> 31));
    }

    /// <summary>Writes the bits of a float, or a single bit if it equals the baseline.</summary>
    public void FloatDelta(int value, int baseline)
    {
        if (Bit(BitConverter.Int32BitsToSingle(value) != BitConverter.Int32BitsToSingle(baseline)))
            Word(value);
    }

    /// <summary>Like <see cref="FloatDelta"/>, for floats that are mostly rounded. Between two such floats only a few
    /// bits in the middle change, so their difference is written without the zeros at its end. Other floats arrive
    /// exactly too, but take a few more bits.</summary>
    public void RoundedFloatDelta(int value, int baseline)
    {
        if (!Bit(BitConverter.Int32BitsToSingle(value) != BitConverter.Int32BitsToSingle(baseline)))
            return;

        var distance = value - baseline;
        var zeros = BitOperations.TrailingZeroCount(distance) & 31;
        Bits((uint)zeros, 5);
        Delta(distance >> zeros, 0);
    }

    /// <summary>All bytes that were written, the last one filled up with zeros. They are valid until the next
    /// write.</summary>
    public ReadOnlySpan<byte> Written
    {
        get
        {
            Spill();
            return bytes.AsSpan(0, length + (pendingBits + 7) / 8);
        }
    }

    void Spill()
    {
        if (length + 4 > bytes.Length)
            Array.Resize(ref bytes, bytes.Length * 2);
        System.Buffers.Binary.BinaryPrimitives.WriteUInt32LittleEndian(bytes.AsSpan(length), (uint)pending);
    }
}

/// <summary>The format of packed numbers. A number belongs to a size class. It is written as a one for each smaller
/// class, a zero, and then its offset within the class.</summary>
static class PackedSizes
{
    public const int Last = 6;

    public static ReadOnlySpan<byte> Widths => [0, 3, 7, 11, 16, 23, 32];
    public static ReadOnlySpan<uint> Firsts => [0, 1, 9, 137, 2185, 67721, 8456329];
}
