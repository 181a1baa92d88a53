using Engine.Content;
using Pexa.Meta.Configs;
using Pexa.Meta.Configs.Settings;
using Pexa.Meta.Platform.Assets;

namespace Pexa.Meta.PresentationModels;

/// <summary>Downloads from the two catalogues of the content server: one for the menus, one for the matches.</summary>
public sealed class DownloadableContent(
    ContentFolder content,
    IAppSettings<BundleUrl> bundleUrl,
    HttpClient http,
    string cacheFolder
) : IDisposable
{
    /// <summary>The platform's name on the content server. All desktop systems share one set of content.</summary>
    const string PlatformName = "Win64";

    /// <summary>
    /// Whether a content server is configured. Without one the game uses the content that it was installed with.
    /// </summary>
    public bool HasServer => !string.IsNullOrEmpty(bundleUrl.Settings?.Url);

    public ContentDelivery Menus =>
        field ??= new(
            content,
            http,
            $"{Root}catalog_{AddressedVars.CatalogHash}.json",
            Path.Combine(cacheFolder, "menus")
        )
        {
            TransformAddress = address => AddressedUtils.ReplaceCatalogHash(address, bundleUrl.Settings.Hash),
        };

    public ContentDelivery Matches =>
        field ??= new(
            content,
            http,
            $"{Root}{bundleUrl.Settings.EcsCatalog}/catalog.json",
            Path.Combine(cacheFolder, "matches")
        );

    string Root => bundleUrl.Settings.GetFullUrl(dev: false, PlatformName);

    public void Dispose() => http.Dispose();
}
