using System.Text;
using Kestro.Libs.IO;

namespace Kestro.Zip;

/// <summary>Joins text entries in a given order.</summary>
public static class UnzipWithCombine
{
    /// <summary>A file of the sub-folder stands for the one of the same name in the folder. Names without an entry are
    /// left out.</summary>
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
            var own = string.IsNullOrEmpty(subFolder)
                ? null
                : entries[ReplaceBackslashes(Path.Combine(folder, subFolder, name))].LastOrDefault();
            var shared = entries[ReplaceBackslashes(Path.Combine(folder, name))];
            var found = own ?? (string.IsNullOrEmpty(subFolder) ? shared.LastOrDefault() : shared.FirstOrDefault());
            if (found != null)
                result.Append(found.ReadText()).Append('\n');
        }
        return result.ToString();
    }

    public static string ReplaceBackslashes(string path) => FilesUtil.ReplaceBackslashes(path);
}
