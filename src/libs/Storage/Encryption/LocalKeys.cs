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
        TwinFile.Write(FileOf(name), TextOf(key));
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
        TwinFile.TryWrite(FileOf(name), TextOf(key));
        return key;
    }

    /// <summary>Returns what <see cref="Fixed"/> is where no older version made a secret.</summary>
    public static byte[] Common(string name) =>
        SHA256.HashData(Encoding.UTF8.GetBytes($"pexa/{name}"))[..DefaultLength];

    static byte[]? Read(string name, int length)
    {
        if (TwinFile.Read(FileOf(name), text => IsSound(text.Trim(), length)) is not { } text)
            return null;
        var key = text.Trim().FromHex();
        if (text.Trim() != TextOf(key))
            TwinFile.TryWrite(FileOf(name), TextOf(key));
        return key;
    }

    /// <summary>Writes a key as hexadecimal digits. Which of the letters are capitals is its checksum, because one wrong
    /// digit would make another key, and older versions read nothing but digits.</summary>
    static string TextOf(byte[] key)
    {
        var hash = SHA512.HashData(key);
        var digits = Convert.ToHexStringLower(key);
        return string.Concat(
            digits.Select((digit, i) => hash[i % hash.Length] % 2 == 0 ? digit : char.ToUpperInvariant(digit))
        );
    }

    /// <summary>Keys of older versions, and those that somebody else has put there, have no checksum. Their letters are
    /// all small or all capitals.</summary>
    static bool IsSound(string text, int length) =>
        text.Length == length * 2
        && text.All(char.IsAsciiHexDigit)
        && (text == text.ToLowerInvariant() || text == text.ToUpperInvariant() || text == TextOf(text.FromHex()));

    static string FileOf(string name) => PathOf($"{name}.key");
}
