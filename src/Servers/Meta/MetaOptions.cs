using Engine.Content;

namespace Pexa.Servers;

public sealed record MetaOptions
{
    /// <summary>Whether cheats are served.</summary>
    public bool IsTester { get; init; }

    /// <summary>The text of a rule script by its name below <c>scripts/</c>; null where there is none.</summary>
    public Func<string, string?> ReadScript { get; init; } = ReadFromContent;

    public ServerClock Clock { get; init; } = new();

    /// <summary>How long a connection may stay without logging in.</summary>
    public TimeSpan LoginTimeout { get; init; } = TimeSpan.FromSeconds(10);

    static string? ReadFromContent(string name)
    {
        var path = ContentFolder.Find().PathOf($"config/scripts/{name}");
        return File.Exists(path) ? File.ReadAllText(path) : null;
    }
}
