using System.Security.Cryptography;
using Engine.Hosting;

namespace Kestro.Encryption;

/// <summary>Streams for long files that are written piece by piece.</summary>
public interface ICryptoStreamProvider
{
    Stream CreateWriteStream(Stream destination);
    Stream? CreateReadStream(Stream source);
}

/// <summary>A clear vector first, then AES-128. The last block is filled up with zeros, and they come back on reading.
/// One writer at a time.</summary>
public sealed class CryptoStreamProvider : ICryptoStreamProvider
{
    readonly Aes _aes = Aes.Create();

    public CryptoStreamProvider(byte[] key)
    {
        _aes.Padding = PaddingMode.Zeros;
        _aes.KeySize = 128;
        _aes.Key = key;
    }

    /// <summary>Closing it closes the destination.</summary>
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
