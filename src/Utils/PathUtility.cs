using Engine.Content;

namespace Pexa.Utility;

/// <summary>Converts paths of authored files. A local path begins with the name of the content folder.</summary>
public static class PathUtility
{
    static string Project => Path.GetDirectoryName(ContentFolder.Find().Root)!;

    public static FileInfo GetFullFilePath(string assetPath) => new(Path.Combine(Project, assetPath));

    public static DirectoryInfo GetFullDirectoryPath(string directoryPath) => new(Path.Combine(Project, directoryPath));

    /// <summary>Returns the local path of a file. A path outside the content folder is returned unchanged.</summary>
    public static string GetLocalAssetPath(string fullPath) =>
        fullPath.StartsWith(ContentFolder.Find().Root, StringComparison.Ordinal)
            ? Path.GetRelativePath(Project, fullPath)
            : fullPath;

    /// <summary>Returns a path with the given name. If that file exists, the first free number is appended.</summary>
    public static string FindUnusedFileName(string directory, string name, string extension)
    {
        var path = Path.Combine(directory, $"{name}.{extension}");
        for (var i = 0; File.Exists(path); i++)
            path = Path.Combine(directory, $"{name}_{i}.{extension}");
        return path;
    }

    public static string GetReadableGenericTypeName(Type type) =>
        $"{type.Name[..type.Name.IndexOf('`')]}<{string.Join(", ", type.GetGenericArguments().Select(argument => argument.FullName))}>";
}
