using Engine.Content;

namespace Pexa.Utility;

/// <summary>Places of authored files. A local path begins with the name of the content folder.</summary>
public static class PathUtility
{
    static string Project => Path.GetDirectoryName(ContentFolder.Find().Root)!;

    public static FileInfo GetFullFilePath(string assetPath) => new(Path.Combine(Project, assetPath));

    public static DirectoryInfo GetFullDirectoryPath(string directoryPath) => new(Path.Combine(Project, directoryPath));

    /// <summary>A path outside the content folder stays as it is.</summary>
    public static string GetLocalAssetPath(string fullPath) =>
        fullPath.StartsWith(ContentFolder.Find().Root, StringComparison.Ordinal)
            ? Path.GetRelativePath(Project, fullPath)
            : fullPath;

    /// <summary>The name itself or, when it is taken, the name with the first free number.</summary>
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
