using Engine.Hosting;

namespace Kestro.Libs.IO;

/// <summary>Paths of the game's own files, with forward slashes.</summary>
public static class EnginePathsUtil
{
    public const string PATH_TO_RESOURCES_FOLDER = "Resources";
    const string GameData = "gamedata";

    /// <summary>Folder with the data that the game writes.</summary>
    public static string GameDataPath => FilesUtil.CombineToPath(DataFolder.Path, GameData, true);

    /// <summary>Folder with the copies of small files of <see cref="GameDataPath"/>. It lies outside, so that it is left
    /// when that folder is lost. Whoever deletes the data on purpose deletes the copies as well.</summary>
    public static string GameDataCopiesPath => $"{GameDataPath}.good";

    /// <summary>Folder with the data that is delivered with the program.</summary>
    public static string ApplicationGameDataPath => FilesUtil.CombineToPath(AppContext.BaseDirectory, GameData, true);

    public static string ExternalPath => FilesUtil.CombineToPath(GameDataPath, PATH_TO_RESOURCES_FOLDER, true);
    public static string ApplicationPath =>
        FilesUtil.CombineToPath(ApplicationGameDataPath, PATH_TO_RESOURCES_FOLDER, true);

    public static string GameDataCombine(params IEnumerable<string> parts) =>
        parts.Aggregate(GameDataPath, (path, part) => FilesUtil.CombineToPath(path, part, true));

    /// <summary>Converts the part of a path from the resources folder on into a single file name.</summary>
    public static string ConvertPathToFileName(string path)
    {
        var normal = path.NormalizePath();
        var start = normal.IndexOf(PATH_TO_RESOURCES_FOLDER, StringComparison.Ordinal);
        if (start >= 0)
            return normal[start..].Replace('/', '-');
        Log.Error($"Asset {normal} must be placed in gamedata/Resources folder");
        return "";
    }
}
