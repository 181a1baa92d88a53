using System.Security.Cryptography;
using Engine.Hosting;
using Kestro.Encryption;
using Kestro.Json;
using Kestro.Libs.IO;
using Newtonsoft.Json;
using Quorl;

namespace Pexa.Platform;

/// <summary>Stores the game's preferences in a JSON file.</summary>
public sealed class PexaPlayerPrefsJSON(ILocalPrefsIOController<string> fileIoController)
    : PlayerPrefsJSON(fileIoController)
{
    /// <summary>Saves the preferences. If the disk is full, the game continues, and the values are saved with the next
    /// change.</summary>
    public override void Save()
    {
        try
        {
            base.Save();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            FilesUtil.CheckAndThrowDiskFullError(error);
            Log.Once(LogLevel.Error, $"The preferences can't be saved: {SaveSpace.ReasonOf(error)}");
        }
    }
}

/// <summary>Reads and writes the preferences as encrypted files, each with a copy.</summary>
public sealed class LocalPrefsIoController(IEncryptor encryptor) : ILocalPrefsIOController<string>
{
    public void WriteFile(string fileName, string text) => TwinFile.WriteOften(fileName, encryptor.Encrypt(text));

    public string? Read(string fileName) =>
        TwinFile.ReadBytes(fileName, IsSound) is { } bytes ? encryptor.Decrypt(bytes) : null;

    bool IsSound(byte[] bytes)
    {
        try
        {
            return SealedJson.Read(encryptor.Decrypt(bytes)) != null;
        }
        catch (Exception error) when (error is CryptographicException or ArgumentException or JsonException)
        {
            return false;
        }
    }
}
