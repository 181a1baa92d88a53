namespace Pexa.Meta.Platform.Assets;

public static class AddressedUtils
{
    const string Catalog = "catalog_";

    /// <summary>Makes the address of a catalogue name the one with this hash. Other addresses stay as they are.</summary>
    public static string ReplaceCatalogHash(string content, string hash)
    {
        var ending = Path.GetExtension(content);
        var start = content.IndexOf(Catalog, StringComparison.Ordinal);
        return ending is ".hash" or ".json" && start >= 0 ? content[..start] + Catalog + hash + ending : content;
    }
}

/// <summary>What the address of the menus' catalogue is made of.</summary>
public static class AddressedVars
{
    /// <summary>Stands in until <see cref="AddressedUtils.ReplaceCatalogHash"/> puts in the configured one.</summary>
    public const string CatalogHash = "___REPLACE_CATALOG_HASH___";
    public const string Env = "prod";
    public const string BundlesVersion = "1";
}

/// <summary>The same for the catalogue of the matches.</summary>
public static class CoreBundleVars
{
    public const string BundlesVersion = "1";
}
