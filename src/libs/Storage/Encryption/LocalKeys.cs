using System.Security.Cryptography;
using System.Text;
using Engine.Hosting;
using Kestro.Libs.IO;
using Kestro.Utils;

namespace Kestro.Encryption;

/// <summary>Keys by name. Secrets of this installation are created on first use and stored in files that only their
/// owner can read, in a folder that is never deleted, archived or sent. Whoever deploys the game may put their own keys
/// there.</summary>
public static class LocalKeys
{
    const int DefaultLength = 16;

    public static string PathOf(string fileName) => Path.Combine(DataFolder.Path, "keys", fileName);

    /// <summary>Returns a secret of this installation.</summary>
    public static byte[] Get(string name, int length = DefaultLength)
    {
        if (Read(name, length) is { } known)
            return known;
        var key = RandomNumberGenerator.GetBytes(length);
        TwinFile.Write(FileOf(name), Convert.ToHexStringLower(key));
        return key;
    }

    /// <summary>Returns a key that is the same in every installation, so that no lost file locks players out of their
    /// own data. Older versions made a secret for it; where there is one, it goes on to count. Where there is none, the
    /// key is stored, because those versions would make a secret that opens nothing.</summary>
    public static byte[] Fixed(string name)
    {
        if (Read(name, DefaultLength) is { } known)
            return known;
        var key = Common(name);
        try
        {
            TwinFile.Write(FileOf(name), Convert.ToHexStringLower(key));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The key {name} can't be stored: {error.Message}");
        }
        return key;
    }

    /// <summary>Returns what <see cref="Fixed"/> is where no older version made a secret.</summary>
    public static byte[] Common(string name) =>
        SHA256.HashData(Encoding.UTF8.GetBytes($"pexa/{name}"))[..DefaultLength];

    static byte[]? Read(string name, int length) =>
        TwinFile
            .Read(
                FileOf(name),
                text => text.Trim() is var key && key.Length == length * 2 && key.All(char.IsAsciiHexDigit)
            )
            ?.Trim()
            .FromHex();

    static string FileOf(string name) => PathOf($"{name}.key");
}
