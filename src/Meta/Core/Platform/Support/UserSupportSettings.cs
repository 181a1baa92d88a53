namespace Pexa.Meta.Platform.Support;

/// <summary>Settings of the help centre. The keys identify the game; <paramref name="helpUrl"/> is the page that a
/// desktop opens.</summary>
public sealed record UserSupportSettings(string domainName, string androidApiKey, string iosApiKey, string helpUrl)
{
    /// <summary>Prefix for the names of log archives that are sent when the player has written to the
    /// support.</summary>
    public const string LOG_PREFIX = "nhs";

    public string AppId => OperatingSystem.IsIOS() ? iosApiKey : androidApiKey;
}
