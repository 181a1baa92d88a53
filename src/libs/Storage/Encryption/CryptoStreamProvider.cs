using System.Security.Cryptography;
using Engine.Hosting;

namespace Kestro.Encryption;

/// <summary>Creates encrypting streams for long files that are written bit by bit.</summary>
public interface ICryptoStreamProvider
{
    Stream CreateWriteStream(Stream destination);
    Stream? CreateReadStream(Stream source);
}

/// <summary>Encrypts with AES-128, preceded by an unencrypted initialisation vector. The last block is padded with
/// zeros, which remain when it is read. Only one stream can be written at a time.</summary>
public sealed class CryptoStreamProvider : ICryptoStreamProvider
{
    readonly Aes _aes = Aes.Create();

    public CryptoStreamProvider(byte[] key)
    {
        _aes.Padding = PaddingMode.Zeros;
        _aes.KeySize = 128;
        _aes.Key = key;
    }

    /// <summary>Creates a stream that encrypts into the destination. Closing it also closes the destination.</summary>
    public Stream CreateWriteStream(Stream destination)
    {
        _aes.GenerateIV();
        destination.Write(_aes.IV);
        return new CryptoStream(destination, _aes.CreateEncryptor(), CryptoStreamMode.Write);
    }

    public Stream? CreateReadStream(Stream source)
    {
        var iv = new byte[EncryptionUtil.IvLength];
        if (source.ReadAtLeast(iv, iv.Length, throwOnEndOfStream: false) < iv.Length)
        {
            Log.Error("Can't initiate reading - bytes missing");
            return null;
        }
        _aes.IV = iv;
        return new CryptoStream(source, _aes.CreateDecryptor(), CryptoStreamMode.Read);
    }
}
