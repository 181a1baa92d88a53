using System.IO.Compression;

namespace Kestro.Zip;

/// <summary>Opens one archive once and reads from it as often as asked.</summary>
public sealed class KestroZip : IDisposable
{
    ZipArchive? _zip;

    /// <summary>The first call decides which archive it is.</summary>
    public ZipArchive GetZipFile(ArraySegment<byte> archive) => _zip ??= ZipUtils.Open(archive);

    /// <summary>The entry with the shortest name that has the given text in it.</summary>
    public ArraySegment<byte> Unzip(ArraySegment<byte> archive, string name) =>
        archive.Array == null
            ? default
            : GetZipFile(archive)
                .Entries.OrderBy(entry => entry.FullName.Length)
                .FirstOrDefault(entry => entry.FullName.Contains(name, StringComparison.Ordinal))
                ?.ReadBytes()
                ?? default;

    public void Dispose()
    {
        _zip?.Dispose();
        _zip = null;
    }
}
