/*
 * Builds a temporary content folder in which each shipped entry is a symbolic link, except the
 * configuration, whose files are real copies. Edit rewrites those copies through Folder, and Pack
 * archives them as they are at that moment. Dispose deletes the folder, so Folder must not be used
 * afterwards.
 */
using Engine.Content;
using Engine.Hosting;
using Pexa.Platform;

namespace Pexa.Meta.Tests;

/// <summary>The game's content with its own copy of the configuration, which a test may edit.</summary>
sealed class EditedContent : IDisposable
{
    readonly DirectoryInfo _root = Directory.CreateTempSubdirectory("pexa-content-");

    public EditedContent()
    {
        var shipped = ContentFolder.Find();
        // The configuration must not be linked, because an edit would then write through the link
        // into the shipped file.
        foreach (
            var entry in new DirectoryInfo(shipped.Root).GetFileSystemInfos().Where(entry => entry.Name != "config")
        )
            File.CreateSymbolicLink(Path.Combine(_root.FullName, entry.Name), entry.FullName);
        foreach (var file in Directory.GetFiles(shipped.PathOf("config"), "*", SearchOption.AllDirectories))
            SafeFile.Write(
                Path.Combine(_root.FullName, Path.GetRelativePath(shipped.Root, file)),
                File.ReadAllBytes(file),
                throughCaches: false
            );
        Folder = new ContentFolder(_root.FullName);
    }

    public ContentFolder Folder { get; }

    /// <param name="name">Path of the file below the configuration's folder.</param>
    public void Edit(string name, Func<string, string> change) =>
        File.WriteAllText(Folder.PathOf($"config/{name}"), change(Folder.ReadText($"config/{name}")));

    public byte[] Pack(ArchiveKeys keys) => ArchivePacker.Pack(Folder.PathOf("config"), keys);

    /// <summary>
    /// The recursive deletion removes the links themselves and doesn't follow them into the shipped
    /// content.
    /// </summary>
    public void Dispose() => _root.Delete(recursive: true);
}
