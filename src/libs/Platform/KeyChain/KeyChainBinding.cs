using Engine.Hosting;
using Kestro.Libs.IO;

namespace Kestro.KeyChain;

/// <summary>Stores the few texts that outlive all other data. On desktop systems this is an encrypted file.</summary>
public abstract class KeyChainBinding(string keyChainPath, IEncryptor<string, string> encryptor)
{
    public string KeyChainPath { get; } = keyChainPath;

    public virtual string? GetKeyChainData() => KeyChainData(FilesUtil.ReadFileText(KeyChainPath));

    /// <summary>Decrypts the data; returns an empty text if that fails.</summary>
    protected string? KeyChainData(string? data)
    {
        if (string.IsNullOrEmpty(data))
            return null;
        try
        {
            return encryptor.FromEncrypted(data);
        }
        catch (Exception error)
        {
            SafeFile.SetAside(KeyChainPath, error.Message);
            return "";
        }
    }

    public virtual void SetKeyChainData(string data)
    {
        SafeFile.Write(KeyChainPath, encryptor.ToEncrypted(data), ownerOnly: true);
        Log.Info("Keychain was set");
    }

    public virtual void DeleteKeyChainData(bool hard)
    {
        FilesUtil.DeleteFile(KeyChainPath);
        Log.Info($"Keychain deleted {KeyChainPath}");
    }
}

public sealed class KeyChainStandalone(string keyChainPath, IEncryptor<string, string> encryptor)
    : KeyChainBinding(keyChainPath, encryptor);
