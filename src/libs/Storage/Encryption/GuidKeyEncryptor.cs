/*
 * Offers encryption behind one interface, with two implementations. One computes its key from a
 * GUID and a mask and hands the work to EncryptionUtil; the other passes the data through
 * unchanged. Their outputs aren't interchangeable, so data must be read with the kind that wrote
 * it.
 */
using System.Text;
using Kestro.Utils;

namespace Kestro.Encryption;

public interface IEncryptor
{
    /// <summary>
    /// The result begins with the initialisation vector even if one is passed in. To decrypt such a
    /// result, leave iv null there.
    /// </summary>
    byte[] Encrypt(byte[] bytes, byte[]? iv = null);
    byte[] Encrypt(string text, byte[]? iv = null);
    ArraySegment<byte> DecryptToBinary(byte[] bytes, int keyLength = 256, byte[]? iv = null);
    ArraySegment<byte> DecryptToBinary(ArraySegment<byte> bytes, int keyLength = 256, byte[]? iv = null);
    string Decrypt(byte[] bytes);
}

/// <summary>Encryptor whose key is computed from a GUID and a mask of 16 bytes. Decryption needs the same
/// mask.</summary>
public class GuidKeyEncryptor(Guid guid, byte[] keyCharger) : IEncryptor
{
    /// <summary>
    /// The order of these digits is part of the key. Guid.ToByteArray swaps bytes in the first
    /// three groups and would give another key.
    /// </summary>
    readonly string _digits = guid.ToString("N");

    protected byte[] Key => _digits.FromHex().Xor(keyCharger)!;

    public byte[] Encrypt(byte[] bytes, byte[]? iv = null) => EncryptionUtil.Encrypt(bytes, Key, iv)!;

    public byte[] Encrypt(string text, byte[]? iv = null) => EncryptionUtil.Encrypt(text, Key, iv)!;

    public ArraySegment<byte> DecryptToBinary(byte[] bytes, int keyLength = 256, byte[]? iv = null) =>
        EncryptionUtil.DecryptToBinary(bytes, Key, keyLength, iv);

    public ArraySegment<byte> DecryptToBinary(ArraySegment<byte> bytes, int keyLength = 256, byte[]? iv = null) =>
        EncryptionUtil.DecryptToBinary(bytes, Key, keyLength, iv);

    public string Decrypt(byte[] bytes) => EncryptionUtil.Decrypt(bytes, Key);
}

/// <summary>Encryptor that doesn't encrypt anything.</summary>
public sealed class DummyGuidKeyEncryptor(Guid guid) : IEncryptor
{
    public Guid Guid { get; } = guid;

    /// <summary>
    /// Returns the same array, not a copy, so later changes to it show in both places.
    /// </summary>
    public byte[] Encrypt(byte[] bytes, byte[]? iv = null) => bytes;

    public byte[] Encrypt(string text, byte[]? iv = null) => Encoding.UTF8.GetBytes(text);

    public ArraySegment<byte> DecryptToBinary(byte[] bytes, int keyLength = 256, byte[]? iv = null) => new(bytes);

    public ArraySegment<byte> DecryptToBinary(ArraySegment<byte> bytes, int keyLength = 256, byte[]? iv = null) =>
        bytes;

    public string Decrypt(byte[] bytes) => Encoding.UTF8.GetString(bytes);
}
