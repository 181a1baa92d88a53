using System.Security.Cryptography;
using System.Text;
using Engine.Hosting;

namespace Pexa.Platform;

/// <summary>The configuration archive that is delivered with the game. It is packed from the authored files when they
/// or the keys have changed, and cached in the data folder.</summary>
public static class BuiltInArchive
{
    static readonly Lock Loading = new();

    public static byte[] Load(string folder, ArchiveKeys keys)
    {
        // Whoever comes second finds the archive that the first one has packed.
        lock (Loading)
            return LoadOrPack(folder, keys);
    }

    static byte[] LoadOrPack(string folder, ArchiveKeys keys)
    {
        var path = Path.Combine(DataFolder.Path, "cache", "built-in-archive.bytes");
        var sources = Fingerprint(folder, keys);
        var kept = ReadKept(path);
        if (kept.Length > SHA256.HashSizeInBytes)
        {
            var archive = kept[SHA256.HashSizeInBytes..];
            if (kept.AsSpan().StartsWith(Seal(sources, archive)))
                return archive;
        }

        var packed = ArchivePacker.Pack(folder, keys);
        try
        {
            SafeFile.Write(path, [.. Seal(sources, packed), .. packed], throughCaches: false);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The packed configuration can't be kept for the next start: {error.Message}");
        }
        return packed;
    }

    /// <summary>Returns nothing if the file can't be read. Then the archive is packed again.</summary>
    static byte[] ReadKept(string path)
    {
        try
        {
            return File.Exists(path) ? File.ReadAllBytes(path) : [];
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The packed configuration can't be read: {error.Message}");
            return [];
        }
    }

    /// <summary>Returns a checksum over the sources and the archive, so that a damaged archive is packed
    /// again.</summary>
    static byte[] Seal(string sources, byte[] archive) =>
        SHA256.HashData([.. Encoding.UTF8.GetBytes(sources), .. archive]);

    static string Fingerprint(string folder, ArchiveKeys keys) =>
        string.Join(
            '\n',
            new[] { folder, ArchivePacker.TextsBeside(folder) }
                .Where(Directory.Exists)
                .SelectMany(source => new DirectoryInfo(source).EnumerateFiles("*", SearchOption.AllDirectories))
                .Select(file => $"{file.FullName} {file.Length} {file.LastWriteTimeUtc.Ticks}")
                .Order(StringComparer.Ordinal)
                .Append($"{keys.PublicKey} {typeof(ArchivePacker).Module.ModuleVersionId}")
        );
}
