/*
 * Lists folders and files, builds and splits paths, and hashes a file. GetDirectories and GetFiles
 * go straight to Directory and throw on a missing folder; GetSubdirs and GetFilesInDirectory test
 * the folder first and give null. The set methods pass such results to NormalizedSet, which makes
 * null an empty set. Combined paths go through WithSlashes, which logs an overlong path but lets
 * it pass.
 */
using System.Security.Cryptography;
using Kestro.Utils;

namespace Kestro.Libs.IO;

public static partial class FilesUtil
{
    public static string[] GetDirectories(
        string path,
        string pattern = "*",
        SearchOption option = SearchOption.TopDirectoryOnly
    ) => Directory.GetDirectories(path, pattern, option);

    public static string[] GetFiles(
        string path,
        string pattern = "*",
        SearchOption option = SearchOption.TopDirectoryOnly
    ) => Directory.GetFiles(path, pattern, option);

    public static string[]? GetSubdirs(string path) => IsDirectoryExists(path) ? GetDirectories(path) : null;

    public static string[]? GetDirectoriesInDirectory(string path) => GetSubdirs(path);

    public static string[]? GetFilesInDirectory(string path, string pattern, SearchOption option) =>
        IsDirectoryExists(path) ? GetFiles(path, pattern, option) : null;

    public static HashSet<string> GetHashSetWithSubdirs(string path) => NormalizedSet(GetSubdirs(path));

    public static HashSet<string> GetHashSetWithFiles(string path) =>
        NormalizedSet(GetFilesInDirectory(path, "*", SearchOption.TopDirectoryOnly));

    /// <summary>Returns all files in a folder and its sub-folders, and the direct sub-folders.</summary>
    public static HashSet<string> GetHashSetWithAllFiles(string path) =>
        NormalizedSet(GetFilesInDirectory(path, "*", SearchOption.AllDirectories)?.Concat(GetDirectories(path)));

    /// <summary>
    /// Two paths that differ only in their slashes become one entry; differences in case still
    /// count.
    /// </summary>
    static HashSet<string> NormalizedSet(IEnumerable<string>? paths) =>
        paths?.Select(path => path.NormalizePath()).ToHashSet() ?? [];

    /// <summary>
    /// Path.Combine drops part1 if part2 is rooted: "data" and "/maps" give "/maps".
    /// </summary>
    public static string CombineToPath(string part1, string part2, bool forwardSlash) =>
        WithSlashes(Path.Combine(part1, part2), forwardSlash);

    public static string CombineToPath(string part1, string part2, string part3, bool forwardSlash) =>
        WithSlashes(Path.Combine(part1, part2, part3), forwardSlash);

    static string WithSlashes(string path, bool forwardSlash) =>
        forwardSlash ? ReplaceBackslashes(Checked(path)) : Checked(path);

    public static string ReplaceBackslashes(string path) => path.Replace('\\', '/');

    /// <summary>Returns the folder of a path, either its full path or only its name.</summary>
    public static string GetDirName(string path, bool fullName)
    {
        // Backslashes are replaced first, because some systems don't treat them as separators.
        // With fullName false, "a\b\c.txt" gives "b". A root has no parent, so null becomes an
        // empty text.
        var folder = Path.GetDirectoryName(ReplaceBackslashes(Checked(path))) ?? "";
        return fullName ? folder : Path.GetFileName(folder);
    }

    /// <summary>Returns the distance from <paramref name="startIndex"/> to the last separator, or to the end if there
    /// is none.</summary>
    public static int GetIndexExtension(string path, int startIndex, char separator) =>
        (Checked(path).LastIndexOf(separator) is >= 0 and var index ? index : path.Length) - startIndex;

    /// <summary>
    /// Even an empty file has a hash of 32 digits, so an empty result means that reading failed and
    /// the error was logged.
    /// </summary>
    public static string ComputeFileMD5Hash(string path)
    {
        try
        {
            using var file = File.OpenRead(Checked(path));
            return Convert.ToHexStringLower(MD5.HashData(file));
        }
        catch (Exception error)
        {
            LogExtensions.LogEx(error);
            return "";
        }
    }
}
