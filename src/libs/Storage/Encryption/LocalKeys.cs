using System.Security.Cryptography;
using Engine.Hosting;
using Kestro.Utils;

namespace Kestro.Encryption;

/// <summary>Secret keys of this installation, by name. They are created on first use and stored in files that only
/// their owner can read, in a folder that is never deleted, archived or sent. Whoever deploys the game may put their
/// own keys there.</summary>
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
