/*
 * Pairs a map's id with what its preview needs, including the player limit.
 */
using Engine.Rendering;

namespace Pexa.Meta.Models.MainMenu;

public sealed record MapInfo(
    string PreviewImage,
    string Alias,
    string? TypeIcon,
    int MaxPlayers,
    Color MaxPlayersColor
);

public sealed record MapData(string Id, MapInfo Info);
