using System.IO.Compression;

namespace Kestro.Zip;

/// <summary>Opens an archive once for several reads.</summary>
public sealed class KestroZip : IDisposable
{
    ZipArchive? _zip;

    /// <summary>Returns the opened archive. Only the first call opens one; later calls ignore their argument.</summary>
    public ZipArchive GetZipFile(ArraySegment<byte> archive) => _zip ??= ZipUtils.Open(archive);

    /// <summary>Returns the entry whose name contains the given text; of several, the one with the shortest
    /// name.</summary>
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
