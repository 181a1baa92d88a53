namespace Engine.Netcode;

/// <summary>Data about a client's newest report, which the server sends so that the client can set its clock.</summary>
/// <param name="Stamp">The client's time in that report, in milliseconds.</param>
/// <param name="Held">Milliseconds since the report arrived.</param>
/// <param name="Arrival">The server's next tick when the report arrived.</param>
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
