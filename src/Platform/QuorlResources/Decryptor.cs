using Engine.Hosting;
using Kestro.ConfigVersioning;
using Kestro.Libs.IO;
using Kestro.Utils;
using Kestro.Zip;
using Newtonsoft.Json;

namespace Pexa.Platform;

/// <summary>Reads a configuration archive. It is verified and decrypted once, on first use. An invalid archive behaves
/// like an empty one. Use it on the main thread only.</summary>
public sealed class Decryptor(ArraySegment<byte> bytes, ArchiveKeys? keys = null)
{
    ArraySegment<byte>? _decrypted;

    public Decryptor(byte[] bytes, ArchiveKeys? keys = null)
        : this(new ArraySegment<byte>(bytes), keys) { }

    /// <summary>Reads the archive file at <see cref="BinaryPath"/>.</summary>
    public Decryptor(ArchiveKeys? keys = null)
        : this(default(ArraySegment<byte>), keys) { }

    /// <summary>Path of the archive file that is used if no bytes are given.</summary>
    public static string? BinaryPath { get; set; }

    /// <summary>The archive as it was given, encrypted.</summary>
    public ArraySegment<byte> Bytes { get; } = bytes;

    /// <summary>The decrypted zip.</summary>
    public ArraySegment<byte> Decrypted
    {
        get
        {
            // Given bytes never change, but the file may be written later, so it is tried again.
            var isFileDue = Bytes.IsNullOrEmpty() && _decrypted is { Count: 0 };
            if (_decrypted == null || isFileDue)
                _decrypted = TryDecryptArchive(Bytes.IsNullOrEmpty() ? ReadBinary() : Bytes, out _, keys);
            return _decrypted.Value;
        }
    }

    /// <summary>Returns the text of the entry with exactly this name.</summary>
    public string? UnzipToStr(string fileName, bool silent = false) =>
        ZipUtils.UnzipToString(Decrypted, fileName, silent);

    /// <summary>Returns the text of a file in a sub-folder. If that has a folder for the player's A/B group with its
    /// own version of the file, that version is returned.</summary>
    public string? UnzipToStr(string fileName, string? abDir, string? subDir) =>
        UnzipToStringUtility.UnzipToString(Decrypted, fileName, abDir, subDir);

    /// <inheritdoc cref="UnzipToStr(string, string, string)"/>
    public T? UnzipToJson<T>(string fileName, string? abDir, string? subDir, params JsonConverter[] converters) =>
        UnzipToStr(fileName, abDir, subDir) is { } text ? JsonConvert.DeserializeObject<T>(text, converters) : default;

    /// <summary>Returns null if the archive is damaged, has a foreign signature, or has no valid version and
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

    /// <summary>Reads from the archive at <see cref="BinaryPath"/>, which is decrypted again at each call.</summary>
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

    /// <summary>Returns the decrypted zip, or nothing if the signature is wrong.</summary>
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
