/*
 * Gives each room its port by adding its number to 7979.
 */
namespace Pexa.Common.Configs;

public static class RoomToPort
{
    const ushort First = 7979;

    public static ushort GetRoomPort(ushort room) => (ushort)(First + room);
}
