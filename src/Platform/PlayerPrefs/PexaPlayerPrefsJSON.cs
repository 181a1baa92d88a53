using Engine.Hosting;
using Kestro.Encryption;
using Kestro.Libs.IO;
using Quorl;

namespace Pexa.Platform;

/// <summary>The game's preferences.</summary>
public sealed class PexaPlayerPrefsJSON(ILocalPrefsIOController<string> fileIoController)
    : PlayerPrefsJSON(fileIoController)
{
    /// <summary>The game goes on with a full disk. What can't be written now stays in memory, and is written with the
    /// next value.</summary>
    public override void Save()
    {
        try
        {
            base.Save();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            var reason = error.IsDiskFull() ? "the disk is full." : error.Message;
            Log.Once(LogLevel.Error, $"The preferences can't be saved: {reason}");
        }
    }
}

/// <summary>Encrypted text files.</summary>
public sealed class LocalPrefsIoController(IEncryptor encryptor) : ILocalPrefsIOController<string>
{
    public void WriteFile(string fileName, string text) => FilesUtil.WriteFileBytes(fileName, encryptor.Encrypt(text));

    public string? Read(string fileName) =>
        FilesUtil.ReadFileBytes(fileName) is { } bytes ? encryptor.Decrypt(bytes) : null;
}
