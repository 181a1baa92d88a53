namespace Pexa.Meta.Platform.Assets;

/// <summary>Converts between the long and the short form of an asset's path. The case of folder names doesn't
/// matter.</summary>
public static class InternalPathConstants
{
    public const string RESOURCES_PATH = "Assets/Pexa/Resources/";
    public const string CONTENT_PATH = "Assets/Configs/";

    public static string GetFullResourcePath(string path) => WithFolder(RESOURCES_PATH, path);

    public static string GetShortResourcePath(string path) =>
        Contains(RESOURCES_PATH, path) ? path[RESOURCES_PATH.Length..] : path;

    /// <summary>Returns the path in the form that <see cref="ResourcesAssetProvider"/> expects: short, and without an
    /// extension.</summary>
    public static string GetResourcesPath(string path) => Path.ChangeExtension(GetShortResourcePath(path), null);

    public static string GetContentPath(string path) => WithFolder(CONTENT_PATH, path);

    /// <summary>Returns the path at which data of the player is saved.</summary>
    public static string GetDTOPath(string name) => PexaPathsUtil.GameDataCombine("User", "data", name);

    static string WithFolder(string folder, string path) =>
        Contains(folder, path) ? path : folder + path.Replace('\\', '/');

    static bool Contains(string folder, string path) => path.Contains(folder, StringComparison.OrdinalIgnoreCase);
}
