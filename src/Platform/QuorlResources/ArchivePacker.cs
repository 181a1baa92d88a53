/*
 * Turns configuration files and language tables into a signed archive. The folder overload gathers
 * them into a map from entry name to bytes; the other overload zips that map, signs and encrypts
 * the result, and wraps both parts in an outer zip. Nothing here may depend on the time, on chance
 * or on the order of files, or equal input would stop giving equal bytes.
 */
using System.IO.Compression;
using System.Security.Cryptography;
using Kestro.Encryption;
using Kestro.Localization;

namespace Pexa.Platform;

/// <summary>Creates configuration archives. An archive contains an encrypted zip of the files and a signature of that
/// zip. The same files and keys always give the same bytes.</summary>
public static class ArchivePacker
{
    /// <summary>
    /// Without a fixed time, each entry would carry the moment of packing.
    /// </summary>
    static readonly DateTimeOffset Stamp = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);

    /// <summary>Returns the folder with the sources of the language tables, which are packed into the archive
    /// too.</summary>
    public static string TextsBeside(string folder) => Path.GetFullPath(Path.Combine(folder, "..", "texts"));

    /// <summary>
    /// Entry names are relative and use forward slashes on every system, such as levels/a.json.
    /// ToDictionary throws if a language table has the same name as a file.
    /// </summary>
    public static byte[] Pack(string folder, ArchiveKeys keys) =>
        Pack(
            Directory
                .GetFiles(folder, "*", SearchOption.AllDirectories)
                .ToDictionary(file => Path.GetRelativePath(folder, file).Replace('\\', '/'), File.ReadAllBytes)
                .Concat(LanguageTables.Pack(TextsBeside(folder)))
                .ToDictionary(),
            keys
        );

    public static byte[] Pack(IReadOnlyDictionary<string, byte[]> files, ArchiveKeys keys)
    {
        var content = Zip(files, CompressionLevel.SmallestSize);
        if (keys.PrivateKey == null)
            throw new InvalidOperationException("These keys can open archives but not sign them.");
        using var rsa = RSA.Create();
        rsa.ImportPkcs8PrivateKey(Convert.FromBase64String(keys.PrivateKey), out _);
        // The signature covers the unencrypted zip, so a reader has to decrypt before verifying.
        // This padding has no random part, so the signature is repeatable. Encrypted bytes hardly
        // shrink, hence no compression.
        return Zip(
            new Dictionary<string, byte[]>
            {
                ["configuration" + DecryptorHelper.ENCODED_FILE_EXTENSION] = EncryptionUtil.EncryptWithoutStartIV(
                    content,
                    0,
                    0,
                    keys.AesKey,
                    keys.AesIv
                )!,
                ["configuration" + DecryptorHelper.HASH_FILE_EXTENSION] = rsa.SignData(
                    content,
                    HashAlgorithmName.SHA1,
                    RSASignaturePadding.Pkcs1
                ),
            },
            CompressionLevel.NoCompression
        );
    }

    static byte[] Zip(IReadOnlyDictionary<string, byte[]> files, CompressionLevel level)
    {
        var packed = new MemoryStream();
        // Disposing the zip writes its directory, so this must happen before ToArray.
        using (var zip = new ZipArchive(packed, ZipArchiveMode.Create))
            foreach (var (name, bytes) in files.OrderBy(file => file.Key, StringComparer.Ordinal))
            {
                var entry = zip.CreateEntry(name, level);
                entry.LastWriteTime = Stamp;
                using var stream = entry.Open();
                stream.Write(bytes);
            }
        return packed.ToArray();
    }
}
