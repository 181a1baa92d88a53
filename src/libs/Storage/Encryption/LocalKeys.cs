using System.Security.Cryptography;
using Engine.Hosting;
using Kestro.Utils;

namespace Kestro.Encryption;

/// <summary>Secrets of this installation, by name: made on first use and kept in files that only their owner can read,
/// apart from what is wiped, packed or sent. Whoever deploys the game may put files of their own there.</summary>
public static class LocalKeys
{
    public static string PathOf(string fileName) => Path.Combine(DataFolder.Path, "keys", fileName);

    public static byte[] Get(string name, int length = 16)
    {
        var path = PathOf(name + ".key");
        if (File.Exists(path))
        {
            var text = File.ReadAllText(path).Trim();
            if (text.Length == length * 2 && text.All(char.IsAsciiHexDigit))
                return text.FromHex();
            SafeFile.SetAside(path, $"it should hold {length * 2} hexadecimal digits.");
        }
        var key = RandomNumberGenerator.GetBytes(length);
        SafeFile.Write(path, Convert.ToHexStringLower(key), ownerOnly: true);
        return key;
    }
}
