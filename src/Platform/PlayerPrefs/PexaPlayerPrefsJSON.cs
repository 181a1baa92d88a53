using Kestro.Encryption;
using Kestro.Libs.IO;
using Quorl;

namespace Pexa.Platform;

/// <summary>The game's preferences.</summary>
public sealed class PexaPlayerPrefsJSON(ILocalPrefsIOController<string> fileIoController)
    : PlayerPrefsJSON(fileIoController);

/// <summary>Encrypted text files.</summary>
public sealed class LocalPrefsIoController(IEncryptor encryptor) : ILocalPrefsIOController<string>
{
    public void WriteFile(string fileName, string text) => FilesUtil.WriteFileBytes(fileName, encryptor.Encrypt(text));

    public string? Read(string fileName) =>
        FilesUtil.ReadFileBytes(fileName) is { } bytes ? encryptor.Decrypt(bytes) : null;
}
