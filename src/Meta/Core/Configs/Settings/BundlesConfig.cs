using Kestro.Libs.Platform;

namespace Pexa.Meta.Configs.Settings;

/// <param name="PopupRequired">Whether the player is asked before content is downloaded.</param>
public sealed record BundlesConfig(bool PopupRequired);

/// <summary>The address from which content is downloaded, and the hash that names its catalogue.</summary>
public sealed record BundleUrl(string Url, string Hash)
{
    public string EcsCatalog => $"catalogs_{Hash}";

    public string GetFullUrl(bool dev, string platform) => $"{Url}{(dev ? "dev" : "prod")}/{platform}/";

    /// <summary>Returns the path of the configuration for a platform. All desktop systems use the same
    /// content.</summary>
    public static string GetBundleConfigPath(HostPlatform platform) =>
        platform switch
        {
            HostPlatform.IPhonePlayer => "client/bundles_ios.json",
            HostPlatform.Android => "client/bundles_android.json",
            _ => "client/bundles_windows.json",
        };
}
