using Kestro.Libs.Platform;

namespace Pexa.Meta.Configs.Settings;

/// <param name="PopupRequired">The player is asked before content is downloaded.</param>
public sealed record BundlesConfig(bool PopupRequired);

/// <summary>Where content is downloaded from, and which catalogue of it.</summary>
public sealed record BundleUrl(string Url, string Hash)
{
    public string EcsCatalog => $"catalogs_{Hash}";

    public string GetFullUrl(bool dev, string platform) => $"{Url}{(dev ? "dev" : "prod")}/{platform}/";

    /// <summary>All desktop systems share their content.</summary>
    public static string GetBundleConfigPath(HostPlatform platform) =>
        platform switch
        {
            HostPlatform.IPhonePlayer => "client/bundles_ios.json",
            HostPlatform.Android => "client/bundles_android.json",
            _ => "client/bundles_windows.json",
        };
}
