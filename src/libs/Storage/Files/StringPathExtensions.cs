namespace Kestro.Libs.IO;

public static class StringPathExtensions
{
    public static string NormalizePath(this string path) => path.Replace(@"\\", "/").Replace('\\', '/');

    /// <summary>Returns the full path of a folder without a separator at its end. Throws if the path is
    /// relative.</summary>
    public static string NormalizeDirPath(this string path) =>
        Path.IsPathFullyQualified(path)
            ? Path.GetFullPath(path).TrimEnd(Path.DirectorySeparatorChar, Path.AltDirectorySeparatorChar)
            : throw new ArgumentException($"{path} is no absolute path.");
}
