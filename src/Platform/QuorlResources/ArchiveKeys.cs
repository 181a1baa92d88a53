using System.Security.Cryptography;
using Engine.Hosting;
using Kestro.Encryption;
using Newtonsoft.Json;

namespace Pexa.Platform;

/// <summary>Keys that decrypt configuration archives and verify their signature. Only those who create archives also
/// have the private key.</summary>
public sealed record ArchiveKeys(string PublicKey, byte[] AesKey, byte[] AesIv, string? PrivateKey = null)
{
    static readonly Lock Loading = new();

    static string FilePath => LocalKeys.PathOf("configuration.json");

    /// <summary>Loads the keys from the data folder. If there are none, new ones are created for this machine: enough
    /// for development, but they open no other archives.</summary>
    public static ArchiveKeys Load()
    {
        // Two threads that both found none would create different ones.
        lock (Loading)
            return LoadOrCreate();
    }

    static ArchiveKeys LoadOrCreate()
    {
        if (File.Exists(FilePath))
        {
            try
            {
                if (
                    JsonConvert.DeserializeObject<ArchiveKeys>(File.ReadAllText(FilePath)) is
                    { PublicKey: not null, AesKey.Length: 16, AesIv.Length: 16 } keys
                )
                    return keys;
                SafeFile.SetAside(FilePath, "it needs PublicKey, AesKey and AesIv.");
            }
            catch (Exception error)
            {
                SafeFile.SetAside(FilePath, error.Message);
            }
        }
        var made = Create();
        SafeFile.Write(FilePath, JsonConvert.SerializeObject(made, Formatting.Indented), ownerOnly: true);
        return made;
    }

    public static ArchiveKeys Create()
    {
        using var rsa = RSA.Create(2048);
        return new(
            Convert.ToBase64String(rsa.ExportSubjectPublicKeyInfo()),
            RandomNumberGenerator.GetBytes(16),
            RandomNumberGenerator.GetBytes(16),
            Convert.ToBase64String(rsa.ExportPkcs8PrivateKey())
        );
    }
}
