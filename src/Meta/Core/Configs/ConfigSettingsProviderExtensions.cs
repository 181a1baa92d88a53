namespace Pexa.Meta.Configs;

public enum ConfigSubDirType
{
    Default,
    FromSettings,
}

/// <summary>Reads the entries of the archive. One that isn't there gives null.</summary>
public static class ConfigSettingsProviderExtensions
{
    public static string GetPath(ConfigSubDirType configPathType) =>
        configPathType == ConfigSubDirType.FromSettings ? "settings" : "";

    /// <summary>The player's variant, where there is one.</summary>
    public static T? LoadJson<T>(this IConfigsProvider provider, string path, ConfigSubDirType subDirType) =>
        provider.Data.UnzipToJson<T>(path, provider.GetJsonAbDir(), GetPath(subDirType));

    public static string? LoadText(this IConfigsProvider provider, string path) => provider.Data.UnzipToStr(path);

    /// <summary>The texts in this order; one of the variant's folder stands for the common one of its name.</summary>
    public static string? LoadTextInFolderCombined(
        this IConfigsProvider provider,
        string folder,
        IEnumerable<string> filenames,
        string? subDir
    ) => provider.Data.UnzipToCombinedString(folder, subDir, filenames);

    public static ArraySegment<byte> LoadBytes(this IConfigsProvider provider, string path) =>
        provider.Data.UnzipToArraySegment(path);
}
