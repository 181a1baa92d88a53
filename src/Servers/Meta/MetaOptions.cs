using Engine.Content;

namespace Pexa.Servers;

public sealed record MetaOptions
{
    /// <summary>Whether cheats are served.</summary>
    public bool IsTester { get; init; }

    /// <summary>Returns the text of a rule script by its name below <c>scripts/</c>; null if there is no such
    /// script.</summary>
    public Func<string, string?> ReadScript { get; init; } = ReadFromContent;

    /// <summary>The folder from which match servers read their levels and rules.</summary>
    public ContentFolder Content
    {
        get => field ?? ContentFolder.Find();
        init;
    }

    /// <summary>How long the first player of a match waits for others, if any others are online.</summary>
    public TimeSpan MatchWait { get; init; } = TimeSpan.FromSeconds(6);

    /// <summary>Greatest number of matches that run at the same time. A search that would need another match
    /// fails.</summary>
    public int MaxMatches { get; init; } = 8;

    public ServerClock Clock { get; init; } = new();

    /// <summary>How long a connection may stay without logging in.</summary>
    public TimeSpan LoginTimeout { get; init; } = TimeSpan.FromSeconds(10);

    static string? ReadFromContent(string name)
    {
        var path = ContentFolder.Find().PathOf($"config/scripts/{name}");
        return File.Exists(path) ? File.ReadAllText(path) : null;
    }
}
