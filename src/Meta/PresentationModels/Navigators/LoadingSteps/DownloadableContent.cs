using Engine.Content;
using Pexa.Meta.Configs;
using Pexa.Meta.Configs.Settings;
using Pexa.Meta.Platform.Assets;

namespace Pexa.Meta.PresentationModels;

/// <summary>The two catalogues of the content server: that of the menus and that of the matches.</summary>
public sealed class DownloadableContent(
    ContentFolder content,
    IAppSettings<BundleUrl> bundleUrl,
    HttpClient http,
    string cacheFolder
) : IDisposable
{
    /// <summary>All desktop systems share their content.</summary>
    const string PlatformName = "Win64";

    /// <summary>Without a server the game makes do with what it came with.</summary>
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
