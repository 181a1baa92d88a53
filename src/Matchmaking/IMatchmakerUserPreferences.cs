namespace Pexa.Matchmaking;

/// <summary>What the launcher for developers remembers between matches.</summary>
public interface IMatchmakerUserPreferences
{
    const string NicknameKey = "mup_nickname",
        LevelKey = "mup_level",
        SkinKey = "mup_skin";

    string? Nickname { get; set; }
    string? Level { get; set; }
    string? Skin { get; set; }
}

/// <summary>Keeps the preferences in memory until the program ends.</summary>
public sealed class DefaultMatchmakerUserPreferences : IMatchmakerUserPreferences
{
    public static DefaultMatchmakerUserPreferences Instance { get; } = new();

    public string? Nickname { get; set; }
    public string? Level { get; set; }
    public string? Skin { get; set; }
}
