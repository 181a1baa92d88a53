using Engine.Content;

namespace Pexa.Servers;

public sealed record MetaOptions
{
    /// <summary>Whether cheats are served.</summary>
    public bool IsTester { get; init; }

    /// <summary>The text of a rule script by its name below <c>scripts/</c>; null where there is none.</summary>
    public Func<string, string?> ReadScript { get; init; } = ReadFromContent;

    /// <summary>Where the servers of matches find their levels and rules.</summary>
    public ContentFolder Content
    {
        get => field ?? ContentFolder.Find();
        init;
    }

    /// <summary>How long the first player of a match waits for others, while there are any online.</summary>
    public TimeSpan MatchWait { get; init; } = TimeSpan.FromSeconds(6);

    /// <summary>As many run at once; a search that would need another fails.</summary>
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
