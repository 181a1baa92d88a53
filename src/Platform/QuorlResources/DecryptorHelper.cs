/*
 * Unpacks an archive with an encrypted payload and a signature, which it finds by their file
 * extensions. DecryptWithVerification decrypts the payload first and then checks the signature
 * through VerifyRsaHashSignature, which reads the key with DecodeX509PublicKey. An unreadable key
 * comes back from there as null, becomes an exception and ends as a logged error with an empty
 * result.
 */
using System.Security.Cryptography;
using Kestro.Encryption;
using Kestro.Utils;
using Kestro.Zip;

namespace Pexa.Platform;

/// <summary>Decrypts a configuration archive and verifies its signature. Errors give an empty result and are
/// logged.</summary>
public static class DecryptorHelper
{
    public const string ENCODED_FILE_EXTENSION = ".enc",
        HASH_FILE_EXTENSION = ".sha";

    public static ArraySegment<byte> DecryptWithVerification(
        ArraySegment<byte> archive,
        out bool verified,
        string publicKey,
        byte[] key,
        byte[] iv
    )
    {
        // Set before the first exit, so an empty archive or an exception leaves it false.
        verified = false;
        if (archive.IsNullOrEmpty())
            return default;
        try
        {
            using var zip = new KestroZip();
            var payload = zip.Unzip(archive, ENCODED_FILE_EXTENSION);
            var signature = zip.Unzip(archive, HASH_FILE_EXTENSION);
            var content = DecryptServerData(payload, key, iv);
            // The signature covers the SHA-1 hash of the decrypted bytes, not of the payload. A
            // mismatch only sets the flag and the content is still returned, so callers must check
            // it.
            verified = VerifyRsaHashSignature(SHA1.HashData(content), signature, publicKey);
            return content;
        }
        catch (Exception error)
        {
            LogExtensions.LogEx(error);
            return default;
        }
    }

    public static ArraySegment<byte> DecryptServerData(ArraySegment<byte> payload, byte[] key, byte[] iv) =>
        EncryptionUtil.DecryptToBinary(payload, key, iv: iv);

    public static bool VerifyRsaHashSignature(byte[] digest, ArraySegment<byte> signature, string publicKey)
    {
        using var rsa =
            DecodeX509PublicKey(Convert.FromBase64String(publicKey))
            ?? throw new CryptographicException("The public key can't be read.");
        return rsa.VerifyHash(digest, signature, HashAlgorithmName.SHA1, RSASignaturePadding.Pkcs1);
    }

    /// <summary>Returns null if the bytes aren't an RSA key.</summary>
    public static RSA? DecodeX509PublicKey(byte[] der)
    {
        // No using here: on success the caller owns the key and must dispose it.
        var rsa = RSA.Create();
        try
        {
            rsa.ImportSubjectPublicKeyInfo(der, out _);
            return rsa;
        }
        catch (CryptographicException)
        {
            rsa.Dispose();
            return null;
        }
    }
}
