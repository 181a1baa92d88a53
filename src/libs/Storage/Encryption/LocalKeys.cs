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
    /// own data.</summary>
    public static byte[] Fixed(string name) =>
        Read(name, DefaultLength) ?? SHA256.HashData(Encoding.UTF8.GetBytes($"pexa/{name}"))[..DefaultLength];

    static byte[]? Read(string name, int length) =>
        TwinFile.Read(FileOf(name), text => Parse(text, length) != null) is { } text ? Parse(text, length) : null;

    /// <summary>Writes a key as hexadecimal digits with a checksum, because one wrong digit would make another
    /// key.</summary>
    static string TextOf(byte[] key) =>
        $"{Convert.ToHexStringLower(key)} {Convert.ToHexStringLower(SHA256.HashData(key), 0, 4)}";

    /// <summary>Returns null if the key is damaged. One that somebody has put there by hand needs no checksum.</summary>
    static byte[]? Parse(string text, int length)
    {
        var words = text.Trim().Split(' ');
        if (words[0].Length != length * 2 || !words[0].All(char.IsAsciiHexDigit))
            return null;
        var key = words[0].FromHex();
        return words.Length == 1 || text.Trim() == TextOf(key) ? key : null;
    }

    static string FileOf(string name) => PathOf($"{name}.key");
}
