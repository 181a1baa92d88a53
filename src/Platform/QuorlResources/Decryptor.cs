using Engine.Hosting;
using Kestro.ConfigVersioning;
using Kestro.Libs.IO;
using Kestro.Utils;
using Kestro.Zip;
using Newtonsoft.Json;

namespace Pexa.Platform;

/// <summary>One configuration archive. It is checked and opened when first read, once; one that is not what it should
/// be reads as if it were empty. Main thread only.</summary>
public sealed class Decryptor(ArraySegment<byte> bytes, ArchiveKeys? keys = null)
{
    ArraySegment<byte>? _decrypted;

    public Decryptor(byte[] bytes, ArchiveKeys? keys = null)
        : this(new ArraySegment<byte>(bytes), keys) { }

    /// <summary>The archive at <see cref="BinaryPath"/>.</summary>
    public Decryptor(ArchiveKeys? keys = null)
        : this(default(ArraySegment<byte>), keys) { }

    /// <summary>The archive file of those who bring no bytes.</summary>
    public static string? BinaryPath { get; set; }

    /// <summary>As it came.</summary>
    public ArraySegment<byte> Bytes { get; } = bytes;

    /// <summary>The zip within.</summary>
    public ArraySegment<byte> Decrypted
    {
        get
        {
            // What was brought stays as it is. The file at the path may still come.
            var isFileDue = Bytes.IsNullOrEmpty() && _decrypted is { Count: 0 };
            if (_decrypted == null || isFileDue)
                _decrypted = TryDecryptArchive(Bytes.IsNullOrEmpty() ? ReadBinary() : Bytes, out _, keys);
            return _decrypted.Value;
        }
    }

    /// <summary>The text of exactly this entry.</summary>
    public string? UnzipToStr(string fileName, bool silent = false) =>
        ZipUtils.UnzipToString(Decrypted, fileName, silent);

    /// <summary>The text of a file in a sub-folder, or of the one that stands for it in the A/B folder there.</summary>
    public string? UnzipToStr(string fileName, string? abDir, string? subDir) =>
        UnzipToStringUtility.UnzipToString(Decrypted, fileName, abDir, subDir);

    /// <inheritdoc cref="UnzipToStr(string, string, string)"/>
    public T? UnzipToJson<T>(string fileName, string? abDir, string? subDir, params JsonConverter[] converters) =>
        UnzipToStr(fileName, abDir, subDir) is { } text ? JsonConvert.DeserializeObject<T>(text, converters) : default;

    /// <summary>None for an archive that is damaged, a stranger's, or without a version of three numbers and a
    /// server.</summary>
    public ConfigVersion? ReadVersion()
    {
        try
        {
            return UnzipToJson<ConfigVersion>("version.json", null, null);
        }
        catch (Exception error)
        {
            Log.Warning($"The version.json of an archive can't be read: {error.Message}");
            return null;
        }
    }

    public string? UnzipToCombinedString(string folder, string? subFolder, IEnumerable<string> names) =>
        UnzipWithCombine.GetCombined(Decrypted, folder, subFolder, names);

    public byte[]? UnzipToBinary(string fileName) => ZipUtils.UnzipToBinary(Decrypted, fileName);

    public ArraySegment<byte> UnzipToArraySegment(string fileName) => ZipUtils.UnzipToArraySegment(Decrypted, fileName);

    /// <summary>From the archive at <see cref="BinaryPath"/>, which is opened anew each time.</summary>
    public static byte[]? UnzipFileToBinary(string fileName) =>
        ZipUtils.UnzipToBinary(TryDecryptArchive(ReadBinary()), fileName);

    /// <inheritdoc cref="UnzipFileToBinary"/>
    public static string? UnzipToString(string fileName) =>
        ZipUtils.UnzipToString(TryDecryptArchive(ReadBinary()), fileName);

    /// <inheritdoc cref="UnzipFileToBinary"/>
    public static Dictionary<string, string>? UnzipToStrings() =>
        ZipUtils.UnzipToStrings(TryDecryptArchive(ReadBinary()));

    static ArraySegment<byte> ReadBinary() => BinaryPath is { } path ? FilesUtil.ReadFileArraySegment(path) : default;

    public static ArraySegment<byte> TryDecryptArchive(string path) =>
        TryDecryptArchive(FilesUtil.ReadFileArraySegment(path));

    public static ArraySegment<byte> TryDecryptArchive(ArraySegment<byte> archive) => TryDecryptArchive(archive, out _);

    /// <summary>Nothing unless the signature is right.</summary>
    public static ArraySegment<byte> TryDecryptArchive(
        ArraySegment<byte> archive,
        out bool verified,
        ArchiveKeys? keys = null
    )
    {
        verified = false;
        if (archive.IsNullOrEmpty())
            return default;
        keys ??= ArchiveKeys.Load();
        var content = DecryptorHelper.DecryptWithVerification(
            archive,
            out verified,
            keys.PublicKey,
            keys.AesKey,
            keys.AesIv
        );
        return verified ? content : default;
    }
}
