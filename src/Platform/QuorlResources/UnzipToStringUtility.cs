/*
 * Reads a text from an archive by asking for two paths at once and preferring the one in the A/B
 * folder.
 */
using Kestro.Libs.IO;
using Kestro.Utils;
using Kestro.Zip;

namespace Pexa.Platform;

public static class UnzipToStringUtility
{
    /// <summary>Returns the file's version for the player's A/B group, or else the common one.</summary>
    public static string? UnzipToString(ArraySegment<byte> content, string fileName, string? abDir, string? subDir)
    {
        if (content.IsNullOrEmpty())
            return null;
        var common = Join(subDir, fileName);
        // With subDir "a", abDir "b" and "c.json" this is "a/b/c.json" and the common path
        // "a/c.json". Without abDir both are equal.
        var specific = Join(subDir, Join(abDir, fileName));
        var texts = ZipUtils.UnzipToStrings(content, [specific, common])!;
        return texts.GetValueOrDefault(specific) ?? texts.GetValueOrDefault(common);
    }

    static string Join(string? folder, string name) =>
        string.IsNullOrEmpty(folder) ? name : FilesUtil.ReplaceBackslashes(Path.Combine(folder, name));
}
