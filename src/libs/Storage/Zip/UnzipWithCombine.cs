using System.Text;
using Kestro.Libs.IO;

namespace Kestro.Zip;

/// <summary>Concatenates text entries of an archive in a given order.</summary>
public static class UnzipWithCombine
{
    /// <summary>Concatenates the named files of a folder. A file with the same name in the sub-folder replaces the one
    /// of the folder. Missing files are skipped.</summary>
    public static string? GetCombined(
        ArraySegment<byte> archive,
        string folder,
        string? subFolder,
        IEnumerable<string> names
    )
    {
        if (archive.Array == null)
            return null;
        using var zip = ZipUtils.Open(archive);
        var entries = zip.Entries.ToLookup(entry => entry.FullName);
        var result = new StringBuilder();
        foreach (var name in names)
        {
            var specific = string.IsNullOrEmpty(subFolder)
                ? null
                : entries[ReplaceBackslashes(Path.Combine(folder, subFolder, name))].LastOrDefault();
            var shared = entries[ReplaceBackslashes(Path.Combine(folder, name))];
            var found =
                specific ?? (string.IsNullOrEmpty(subFolder) ? shared.LastOrDefault() : shared.FirstOrDefault());
            if (found != null)
                result.Append(found.ReadText()).Append('\n');
        }
        return result.ToString();
    }

    public static string ReplaceBackslashes(string path) => FilesUtil.ReplaceBackslashes(path);
}
