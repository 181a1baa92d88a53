namespace Pexa.Meta.Configs;

public enum ConfigSubDirType
{
    Default,
    FromSettings,
}

/// <summary>Reads entries of the configuration archive. A missing entry gives null.</summary>
public static class ConfigSettingsProviderExtensions
{
    public static string GetPath(ConfigSubDirType configPathType) =>
        configPathType == ConfigSubDirType.FromSettings ? "settings" : "";

    /// <summary>Reads a JSON entry. If there is a variant of it for the player's test group, that is read
    /// instead.</summary>
    public static T? LoadJson<T>(this IConfigsProvider provider, string path, ConfigSubDirType subDirType) =>
        provider.Data.UnzipToJson<T>(path, provider.GetJsonAbDir(), GetPath(subDirType));

    public static string? LoadText(this IConfigsProvider provider, string path) => provider.Data.UnzipToStr(path);

    /// <summary>Joins the texts of several entries, in this order. An entry in <paramref name="subDir"/> replaces the
    /// common entry of the same name.</summary>
    public static string? LoadTextInFolderCombined(
        this IConfigsProvider provider,
        string folder,
        IEnumerable<string> filenames,
        string? subDir
    ) => provider.Data.UnzipToCombinedString(folder, subDir, filenames);

    public static ArraySegment<byte> LoadBytes(this IConfigsProvider provider, string path) =>
        provider.Data.UnzipToArraySegment(path);
}
