using System.Security.Cryptography;
using Engine.Hosting;

namespace Kestro.Encryption;

/// <summary>Streams for long files that are written piece by piece.</summary>
public interface ICryptoStreamProvider
{
    Stream CreateWriteStream(Stream destination);
    Stream? CreateReadStream(Stream source);
}

/// <summary>A clear vector first, then AES-128. The last block is filled up with zeros, and they come back on reading. One
/// writer at a time.</summary>
public sealed class CryptoStreamProvider : ICryptoStreamProvider
{
    readonly Aes aes = Aes.Create();

    public CryptoStreamProvider(byte[] key)
    {
        aes.Padding = PaddingMode.Zeros;
        aes.KeySize = 128;
        aes.Key = key;
    }

    /// <summary>Closing it closes the destination.</summary>
    public Stream CreateWriteStream(Stream destination)
    {
        aes.GenerateIV();
        destination.Write(aes.IV);
        return new CryptoStream(destination, aes.CreateEncryptor(), CryptoStreamMode.Write);
    }

    public Stream? CreateReadStream(Stream source)
    {
        var iv = new byte[EncryptionUtil.IvLength];
        if (source.ReadAtLeast(iv, iv.Length, throwOnEndOfStream: false) < iv.Length)
        {
            Log.Error("Can't initiate reading - bytes missing");
            return null;
        }
        aes.IV = iv;
        return new CryptoStream(source, aes.CreateDecryptor(), CryptoStreamMode.Read);
    }
}
