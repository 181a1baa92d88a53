namespace Engine.Netcode;

/// <summary>A tick of the simulation. Its index has 31 bits, and starts again from 0 after the highest. The default
/// value is the invalid tick.</summary>
public readonly struct NetworkTick : IEquatable<NetworkTick>
{
    const uint IndexMask = 0x7FFFFFFF;

    /// <summary>The value that is stored and sent: index × 2 + 1, or 0 for the invalid tick.</summary>
    public readonly uint Raw;

    NetworkTick(uint raw, bool _) => Raw = raw;

    public NetworkTick(uint index) => Raw = (index & IndexMask) << 1 | 1;

    public static NetworkTick Invalid => default;

    public static NetworkTick FromRaw(uint raw) => new(raw, true);

    public bool IsValid => (Raw & 1) != 0;
    public uint Index => Raw >> 1;

    /// <summary>The tick that is n ticks later, or earlier if n is negative. The invalid tick stays invalid.</summary>
    public NetworkTick Add(int n) => IsValid ? new NetworkTick((uint)(Index + n)) : this;

    /// <summary>Number of ticks from another tick to this one; negative if this one is older.</summary>
    public int TicksSince(NetworkTick older) => (int)(Raw - older.Raw) / 2;

    public bool IsNewerThan(NetworkTick other) => (int)(Raw - other.Raw) > 0;

    public bool Equals(NetworkTick other) => Raw == other.Raw;

    public override bool Equals(object? other) => other is NetworkTick tick && Equals(tick);

    public override int GetHashCode() => (int)Raw;

    public override string ToString() => IsValid ? Index.ToString() : "Invalid";

    public static bool operator ==(NetworkTick a, NetworkTick b) => a.Raw == b.Raw;

    public static bool operator !=(NetworkTick a, NetworkTick b) => a.Raw != b.Raw;
}
