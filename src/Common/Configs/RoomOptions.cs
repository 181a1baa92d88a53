namespace Pexa.Common.Configs;

public static class RoomToPort
{
    const ushort First = 7979;

    public static ushort GetRoomPort(ushort room) => (ushort)(First + room);
}

/// <summary>Options with which a developer starts a match.</summary>
public sealed class GameModeOptions
{
    public PlayerMode PlayerMode { get; set; }
    public byte TeamSize { get; set; } = 1;
}
