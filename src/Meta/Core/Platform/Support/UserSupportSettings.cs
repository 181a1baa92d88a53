namespace Pexa.Meta.Platform.Support;

/// <summary>The keys name the game to the help centre; <paramref name="helpUrl"/> is the page that a desktop
/// opens.</summary>
public sealed record UserSupportSettings(string domainName, string androidApiKey, string iosApiKey, string helpUrl)
{
    /// <summary>Begins the name of an archive that the player sent to the support.</summary>
    public const string LOG_PREFIX = "nhs";

    public string AppId => OperatingSystem.IsIOS() ? iosApiKey : androidApiKey;
}
