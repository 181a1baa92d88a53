using Kestro.Encryption;
using Kestro.Utils;

namespace Kestro.KeyChain;

public interface IEncryptor<TPlain, TEncrypted>
{
    TEncrypted ToEncrypted(TPlain data);
    TPlain FromEncrypted(TEncrypted data);
}

/// <summary>Encrypts texts with AES. The result is base64 and includes a random initialisation vector.</summary>
public class DefaultEncryptor(byte[] key) : IEncryptor<string, string>
{
    public string ToEncrypted(string text) => EncryptionUtil.Encrypt(text, key).ToBase64();

    public string FromEncrypted(string text) => EncryptionUtil.Decrypt(Convert.FromBase64String(text), key);
}
