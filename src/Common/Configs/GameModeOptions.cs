namespace Pexa.Common.Configs;

/// <summary>Options with which a developer starts a match.</summary>
public sealed class GameModeOptions
{
    public PlayerMode PlayerMode { get; set; }
    public byte TeamSize { get; set; } = 1;
}
