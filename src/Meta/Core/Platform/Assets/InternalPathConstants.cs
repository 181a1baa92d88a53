namespace Pexa.Meta.Platform.Assets;

/// <summary>Turns the long and the short form of an asset's path into each other. The case of the folders doesn't count.</summary>
public static class InternalPathConstants
{
    public const string RESOURCES_PATH = "Assets/Pexa/Resources/";
    public const string CONTENT_PATH = "Assets/Configs/";

    public static string GetFullResourcePath(string path) => Within(RESOURCES_PATH, path);

    public static string GetShortResourcePath(string path) =>
        Names(RESOURCES_PATH, path) ? path[RESOURCES_PATH.Length..] : path;

    /// <summary>As the <see cref="ResourcesAssetProvider"/> takes it: short, and without an ending.</summary>
    public static string GetResourcesPath(string path) => Path.ChangeExtension(GetShortResourcePath(path), null);

    public static string GetContentPath(string path) => Within(CONTENT_PATH, path);

    /// <summary>Where a record of the player's own is saved.</summary>
    public static string GetDTOPath(string name) => PexaPathsUtil.GameDataCombine("User", "data", name);

    static string Within(string folder, string path) => Names(folder, path) ? path : folder + path.Replace('\\', '/');

    static bool Names(string folder, string path) => path.Contains(folder, StringComparison.OrdinalIgnoreCase);
}
