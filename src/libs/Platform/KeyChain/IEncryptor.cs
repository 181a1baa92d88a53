using Kestro.Encryption;
using Kestro.Utils;

namespace Kestro.KeyChain;

public interface IEncryptor<TPlain, TEncrypted>
{
    TEncrypted ToEncrypted(TPlain data);
    TPlain FromEncrypted(TEncrypted data);
}

/// <summary>Text to Base64 of a fresh vector and what AES makes of the text.</summary>
public class DefaultEncryptor(byte[] key) : IEncryptor<string, string>
{
    public string ToEncrypted(string text) => EncryptionUtil.Encrypt(text, key).ToBase64();

    public string FromEncrypted(string text) => EncryptionUtil.Decrypt(Convert.FromBase64String(text), key);
}
