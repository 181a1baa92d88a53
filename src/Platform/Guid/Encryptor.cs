using Kestro.KeyChain;

namespace Pexa.Platform;

/// <summary>Encrypts the content of the key chain.</summary>
public sealed class Encryptor(byte[] key) : DefaultEncryptor(key);

/// <summary>Leaves texts unencrypted.</summary>
public sealed class DummyEncryptor(byte[] key) : IEncryptor<string, string>
{
    public byte[] Key { get; } = key;

    public string ToEncrypted(string text) => text;

    public string FromEncrypted(string text) => text;
}
