namespace Engine.Netcode;

/// <summary>Reads what a <see cref="BitWriter"/> wrote. Beyond the end it returns zeros and <see cref="HasFailed"/>
/// stays true, so a caller can read everything and check once.</summary>
public ref struct BitReader(ReadOnlySpan<byte> bytes)
{
    readonly ReadOnlySpan<byte> bytes = bytes;
    int next;
    ulong pending;
    int pendingBits;

    public bool HasFailed { get; private set; }
    public readonly int BitsLeft => (bytes.Length - next) * 8 + pendingBits;

    /// <summary>Marks the data as invalid. For callers that find values which make no sense.</summary>
    public void Fail() => HasFailed = true;

    public uint Bits(int count)
    {
        while (pendingBits < count)
        {
            if (next == bytes.Length)
            {
                Fail();
                return 0;
            }

            pending |= (ulong)bytes[next++] << pendingBits;
            pendingBits += 8;
        }

        var value = (uint)(pending & (1ul << count) - 1);
        pending >>= count;
        pendingBits -= count;
        return value;
    }

    public bool Bit() => Bits(1) != 0;

    public int Word() => (int)Bits(32);

    public NetworkTick Tick() => NetworkTick.FromRaw(Bits(32));

    public uint Packed()
    {
        var size = 0;
        while (size < PackedSizes.Last && Bit())
            size++;
        return PackedSizes.Firsts[size] + Bits(PackedSizes.Widths[size]);
    }

    public int Delta(int baseline)
    {
        var folded = Packed();
        return baseline - ((int)(folded >> 1) ^ -(int)(folded & 1));
    }

    public int FloatDelta(int baseline) => Bit() ? Word() : baseline;

    public int RoundedFloatDelta(int baseline)
    {
        if (!Bit())
            return baseline;
        var zeros = (int)Bits(5);
        return baseline + (Delta(0) << zeros);
    }
}
