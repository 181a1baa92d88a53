using System.IO.Compression;
using System.Text;
using Engine.Hosting;
using Kestro.Utils;

namespace Kestro.Zip;

/// <summary>Reads entries of an archive in memory. Names are case-sensitive. A missing entry isn't an error, but a
/// damaged archive is. No entry may be larger than <see cref="LargestEntry"/> when unpacked.</summary>
public static class ZipUtils
{
    public const int LargestEntry = 64 << 20;
    const int CopyBuffer = 16384;

    public static bool Contains(IEnumerable<string> names, string name, bool strictNameMode) =>
        names.Any(item => strictNameMode ? name == item : name.Contains(item, StringComparison.Ordinal));

    /// <summary>Returns the texts of the named entries, or of all.</summary>
    public static Dictionary<string, string>? UnzipToStrings(
        ArraySegment<byte> archive,
        IReadOnlyCollection<string>? names = null
    )
    {
        if (archive.IsNullOrEmpty())
            return null;
        using var zip = Open(archive);
        var texts = new Dictionary<string, string>();
        foreach (var entry in zip.Entries)
            if (names == null || names.Contains(entry.FullName))
                texts.Add(entry.FullName, entry.ReadText());
        return texts;
    }

    public static string? UnzipToString(byte[] archive, string name, bool silent = false) =>
        UnzipToString(new ArraySegment<byte>(archive), name, silent);

    public static string? UnzipToString(ArraySegment<byte> archive, string name, bool silent = false)
    {
        if (UnzipToStrings(archive, [name]) is not { } texts)
            return null;
        if (texts.TryGetValue(name, out var text))
            return text;
        if (!silent)
            Log.Warning($"File {name} missing!");
        return null;
    }

    public static byte[]? UnzipToBinary(ArraySegment<byte> archive, string name, bool strictNameMode = true) =>
        UnzipToArraySegment(archive, name, strictNameMode) is { Array: not null } found ? [.. found] : null;

    /// <summary>Returns the first entry with that name. Without strict mode, the first entry whose name contains
    /// it.</summary>
    public static ArraySegment<byte> UnzipToArraySegment(
        ArraySegment<byte> archive,
        string name,
        bool strictNameMode = true
    )
    {
        if (archive.Array == null)
            return default;
        using var zip = Open(archive);
        return zip.Entries.FirstOrDefault(entry => Contains([name], entry.FullName, strictNameMode))?.ReadBytes()
            ?? default;
    }

    public static byte[] ReadStreamToBinary(Stream stream) => [.. ReadStreamToArraySegment(stream)];

    public static ArraySegment<byte> ReadStreamToArraySegment(Stream stream) =>
        Read(stream, stream.CanSeek ? stream.Length : 0);

    /// <summary>Packs the content of a folder. An existing archive is only replaced when the new one is
    /// complete.</summary>
    public static void SaveZipFromDirectory(string folder, string targetPath, CompressionLevel level)
    {
        using var packed = new MemoryStream();
        ZipFile.CreateFromDirectory(folder, packed, level, false);
        SafeFile.Write(targetPath, packed.GetBuffer().AsSpan(0, (int)packed.Length));
    }

    internal static ZipArchive Open(ArraySegment<byte> archive) =>
        new(new MemoryStream(archive.Array!, archive.Offset, archive.Count, false), ZipArchiveMode.Read);

    internal static ArraySegment<byte> ReadBytes(this ZipArchiveEntry entry)
    {
        using var stream = entry.Open();
        return Read(stream, entry.Length);
    }

    internal static string ReadText(this ZipArchiveEntry entry)
    {
        var bytes = entry.ReadBytes();
        using var reader = new StreamReader(new MemoryStream(bytes.Array!, bytes.Offset, bytes.Count), Encoding.UTF8);
        return reader.ReadToEnd();
    }

    /// <summary>Reads a stream. The expected length may be wrong in a damaged archive, so it is only used for the
    /// initial buffer.</summary>
    static ArraySegment<byte> Read(Stream stream, long expected)
    {
        var result = new MemoryStream((int)Math.Clamp(expected, 0, 1 << 20));
        var buffer = new byte[CopyBuffer];
        while (stream.Read(buffer) is > 0 and var read)
        {
            if (result.Length + read > LargestEntry)
                throw new InvalidDataException($"Unfolds to more than {LargestEntry} bytes.");
            result.Write(buffer, 0, read);
        }
        return new(result.GetBuffer(), 0, (int)result.Length);
    }
}
