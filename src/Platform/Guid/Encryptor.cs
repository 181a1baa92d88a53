using Kestro.KeyChain;

namespace Pexa.Platform;

/// <summary>Hides what the key chain holds.</summary>
public sealed class Encryptor(byte[] key) : DefaultEncryptor(key);

/// <summary>Leaves texts as they are.</summary>
public sealed class DummyEncryptor(byte[] key) : IEncryptor<string, string>
{
    public byte[] Key { get; } = key;

    public string ToEncrypted(string text) => text;

    public string FromEncrypted(string text) => text;
}
