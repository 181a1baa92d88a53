using System.Security.Cryptography;
using Kestro.Encryption;
using Kestro.Json;
using Kestro.Libs.IO;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pexa.Platform;

/// <summary>Keys that decrypt configuration archives and verify their signature. The private key signs new ones. A key file
/// always has it, as the game packs its own configuration.</summary>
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
        if (TwinFile.Read(FilePath, text => Parse(text) != null) is { } stored)
            return Parse(stored)!;
        var made = Create();
        TwinFile.Write(FilePath, SealedJson.Write(JObject.FromObject(made)));
        return made;
    }

    static ArchiveKeys? Parse(string text)
    {
        try
        {
            var keys = SealedJson.Read(text).ToObject<ArchiveKeys>();
            // Without the private key, the game couldn't pack its own configuration.
            return keys is { PublicKey: not null, PrivateKey: not null, AesKey.Length: 16, AesIv.Length: 16 }
                ? keys
                : null;
        }
        catch (Exception error) when (error is JsonException or FormatException)
        {
            return null;
        }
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
