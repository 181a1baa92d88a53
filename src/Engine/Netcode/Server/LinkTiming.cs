namespace Engine.Netcode;

/// <summary>What the server tells a client about its newest report, so that it can set its clock.</summary>
/// <param name="Stamp">The client's own time in that report, in milliseconds.</param>
/// <param name="Held">Milliseconds since the report came.</param>
/// <param name="Arrival">The tick that was next when it came.</param>
readonly record struct LinkTiming(
    uint Stamp,
    uint Held,
    NetworkTick Arrival,
    int CommandAge,
    NetworkTick Acknowledged,
    int Commands,
    int LateCommands
)
{
    public void Write(BitWriter writer)
    {
        writer.Bits(Stamp, 32);
        writer.Packed(Held);
        writer.Tick(Arrival);
        writer.Delta(CommandAge, 0);
        writer.Tick(Acknowledged);
        writer.Packed((uint)Commands);
        writer.Packed((uint)LateCommands);
    }

    public static LinkTiming Read(ref BitReader reader) =>
        new(
            reader.Bits(32),
            reader.Packed(),
            reader.Tick(),
            reader.Delta(0),
            reader.Tick(),
            (int)reader.Packed(),
            (int)reader.Packed()
        );
}
