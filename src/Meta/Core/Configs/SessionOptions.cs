namespace Pexa.Meta.Configs;

/// <summary>What the command line has to say to a session.</summary>
/// <param name="ServerUrl">Stands for the address of the server that the game's own list selects.</param>
/// <param name="IsTester">Opens the console and what else a development build has.</param>
public sealed record SessionOptions(string? ServerUrl = null, bool IsTester = false)
{
    /// <summary>Nobody logs in: there are only matches, and they earn nothing.</summary>
    public bool SkipsMeta { get; init; } = SkipMetaCheat.SkipMeta;

    /// <summary>Somebody sits here. Only then do frame times say anything about the machine.</summary>
    public bool IsLive { get; init; }

    public bool IsDevelopment => IsTester || AppState.IsDevelopment;
}

/// <summary>The build's own say on <see cref="SessionOptions.SkipsMeta"/>. No build for players skips the menus.</summary>
public static class SkipMetaCheat
{
    public static bool SkipMeta => false;
}
