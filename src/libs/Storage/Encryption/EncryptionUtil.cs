using System.Security.Cryptography;
using System.Text;
using Kestro.Utils;

namespace Kestro.Encryption;

public enum EncodingAlgorithm
{
    Des,
    Aes,
}

/// <summary>Encrypts with AES in CBC mode. The result begins with a random initialisation vector. The length of the key
/// selects the variant of AES. A wrong key or damaged data throws an exception.</summary>
public static class EncryptionUtil
{
    public const EncodingAlgorithm Algorithm = EncodingAlgorithm.Aes;
    public const int IvLength = 16;

    public static Aes Provider => Aes.Create();

    public static byte[] GenerateIv() => RandomNumberGenerator.GetBytes(IvLength);

    public static ICryptoStreamProvider GetCryptoStreamProvider(byte[] key) => new CryptoStreamProvider(key);

    public static byte[]? Encrypt(string text, byte[]? key, byte[]? iv = null) =>
        Encrypt(Encoding.UTF8.GetBytes(text), key, iv);

    public static byte[]? Encrypt(byte[] bytes, byte[]? key, byte[]? iv = null) => Encrypt(bytes, 0, 0, key, iv);

    /// <summary>Encrypts part of an array; a count of 0 means all of it.</summary>
    public static byte[]? Encrypt(byte[] bytes, int index, int count, byte[]? key, byte[]? iv = null)
    {
        iv ??= GenerateIv();
        return key == null ? null : iv.Add(EncryptWithoutStartIV(bytes, index, count, key, iv));
    }

    public static ArraySegment<byte> EncryptToArraySegment(string text, byte[]? key, byte[]? iv = null) =>
        EncryptToArraySegment(Encoding.UTF8.GetBytes(text), key, iv);

    public static ArraySegment<byte> EncryptToArraySegment(
        byte[] bytes,
        byte[]? key,
        byte[]? iv = null,
        int index = 0,
        int count = 0
    ) => Encrypt(bytes, index, count, key, iv) is { } result ? new(result) : default;

    public static byte[]? EncryptWithoutStartIV(byte[] bytes, int index, int count, byte[]? key, byte[]? iv = null)
    {
        if (key == null)
            return null;
        using var aes = Provider;
        using var transform = aes.CreateEncryptor(key, iv ?? GenerateIv());
        return PerformCrypt(transform, bytes, index, count == 0 ? bytes.Length : count);
    }

    public static byte[] PerformCrypt(ICryptoTransform transform, byte[] bytes) =>
        PerformCrypt(transform, bytes, 0, bytes.Length);

    public static byte[] PerformCrypt(ICryptoTransform transform, byte[] bytes, int index, int count) =>
        transform.TransformFinalBlock(bytes, index, count);

    public static ArraySegment<byte> DecryptToBinary(
        byte[]? bytes,
        byte[]? key,
        int keyLength = 256,
        byte[]? iv = null
    ) => DecryptToBinary(bytes == null ? default : new ArraySegment<byte>(bytes), key, keyLength, iv);

    /// <summary>Decrypts data; empty data gives an empty result. If no initialisation vector is given, it is read from
    /// the first 16 bytes.</summary>
    public static ArraySegment<byte> DecryptToBinary(
        ArraySegment<byte> bytes,
        byte[]? key,
        int keyLength = 256,
        byte[]? iv = null
    )
    {
        if (bytes.IsNullOrEmpty() || key == null)
            return default;
        var encrypted = iv == null ? bytes[IvLength..] : bytes;
        using var aes = Provider;
        using var transform = aes.CreateDecryptor(key, iv ?? [.. bytes[..IvLength]]);
        return PerformDecrypt(transform, encrypted, PredictDecryptedDataSize(encrypted.Count));
    }

    /// <summary>Returns the largest possible length of the decrypted data.</summary>
    public static int PredictDecryptedDataSize(int encryptedLength) => encryptedLength;

    /// <summary>Decrypts into a buffer of the predicted length, which grows if necessary, and returns the used
    /// part.</summary>
    public static ArraySegment<byte> PerformDecrypt(
        ICryptoTransform transform,
        ArraySegment<byte> encrypted,
        int predictedLength
    )
    {
        var decrypted = new MemoryStream(predictedLength);
        using (var stream = new CryptoStream(decrypted, transform, CryptoStreamMode.Write, leaveOpen: true))
            stream.Write(encrypted);
        return new(decrypted.GetBuffer(), 0, (int)decrypted.Length);
    }

    public static string Decrypt(byte[]? bytes, byte[]? key) => Encoding.UTF8.GetString(DecryptToBinary(bytes, key));

    public static string Decrypt(ArraySegment<byte> bytes, byte[]? key) =>
        Encoding.UTF8.GetString(DecryptToBinary(bytes, key));
}
