namespace Pexa.Meta.Platform.Assets;

public static class AddressedUtils
{
    const string Catalog = "catalog_";

    /// <summary>Replaces the hash in the address of a catalogue. Other addresses are returned unchanged.</summary>
    public static string ReplaceCatalogHash(string content, string hash)
    {
        var ending = Path.GetExtension(content);
        var start = content.IndexOf(Catalog, StringComparison.Ordinal);
        return ending is ".hash" or ".json" && start >= 0 ? content[..start] + Catalog + hash + ending : content;
    }
}

/// <summary>Parts of the address of the menus' catalogue.</summary>
public static class AddressedVars
{
    /// <summary>Placeholder that <see cref="AddressedUtils.ReplaceCatalogHash"/> replaces by the configured
    /// hash.</summary>
    public const string CatalogHash = "___REPLACE_CATALOG_HASH___";
    public const string Env = "prod";
    public const string BundlesVersion = "1";
}

/// <summary>Parts of the address of the matches' catalogue.</summary>
public static class CoreBundleVars
{
    public const string BundlesVersion = "1";
}
