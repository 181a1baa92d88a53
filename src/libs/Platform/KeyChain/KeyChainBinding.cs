using System.Security.Cryptography;
using Engine.Hosting;
using Kestro.Json;
using Kestro.Libs.IO;
using Newtonsoft.Json;

namespace Kestro.KeyChain;

/// <summary>Stores the few texts that outlive all other data. On desktop systems this is an encrypted file, with a copy
/// beside it.</summary>
public abstract class KeyChainBinding(string keyChainPath, IEncryptor<string, string> encryptor)
{
    /// <summary>Is raised, on any thread, when neither the texts nor their copy can be read any more. From then on there
    /// are none.</summary>
    public static event Action? Lost;

    public string KeyChainPath { get; } = keyChainPath;

    public virtual string? GetKeyChainData()
    {
        var wasStored = TwinFile.ReadBoth(KeyChainPath).Any();
        var data = TwinFile.Read(KeyChainPath, IsSound);
        if (wasStored && data == null)
            Lost?.Invoke();
        return KeyChainData(data);
    }

    /// <summary>Decrypts the data; returns an empty text if that fails.</summary>
    protected string? KeyChainData(string? data)
    {
        if (string.IsNullOrEmpty(data))
            return null;
        try
        {
            return encryptor.FromEncrypted(data);
        }
        catch (Exception error) when (error is FormatException or CryptographicException or ArgumentException)
        {
            return "";
        }
    }

    /// <summary>Whether the data can be decrypted to what it was. A damaged block may decrypt to a wrong text, which only
    /// its checksum tells.</summary>
    bool IsSound(string data)
    {
        try
        {
            return KeyChainData(data) is { Length: > 0 } text && SealedJson.Read(text) != null;
        }
        catch (JsonException)
        {
            return false;
        }
    }

    public virtual void SetKeyChainData(string data)
    {
        TwinFile.Write(KeyChainPath, encryptor.ToEncrypted(data));
        Log.Info("Keychain was set");
    }

    public virtual void DeleteKeyChainData(bool hard)
    {
        TwinFile.Delete(KeyChainPath);
        Log.Info($"Keychain deleted {KeyChainPath}");
    }
}

public sealed class KeyChainStandalone(string keyChainPath, IEncryptor<string, string> encryptor)
    : KeyChainBinding(keyChainPath, encryptor);
