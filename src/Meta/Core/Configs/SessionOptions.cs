namespace Pexa.Meta.Configs;

/// <summary>What the command line sets for a session.</summary>
/// <param name="ServerUrl">Replaces the address of the server that the configuration selects.</param>
/// <param name="IsTester">Enables the console and the other features of a development build.</param>
public sealed record SessionOptions(string? ServerUrl = null, bool IsTester = false)
{
    /// <summary>Whether the menus and the login are skipped. There are only matches then, and they earn
    /// nothing.</summary>
    public bool SkipsMeta { get; init; } = SkipMetaCheat.SkipMeta;

    /// <summary>Whether a person is playing, rather than a script. Only then do frame times tell how fast the machine
    /// is.</summary>
    public bool IsLive { get; init; }

    /// <summary>Tells before each connection whether the server may be told the player's login. The answer comes on the
    /// main thread.</summary>
    public Func<IObservable<bool>> IsServerTrusted { get; init; } = () => Observable.Return(true);

    public bool IsDevelopment => IsTester || AppState.IsDevelopment;
}

/// <summary>The default for <see cref="SessionOptions.SkipsMeta"/>. No build for players skips the menus.</summary>
public static class SkipMetaCheat
{
    public static bool SkipMeta => false;
}
