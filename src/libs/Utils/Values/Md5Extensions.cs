using System.Security.Cryptography;
using System.Text;

namespace Kestro.Utils;

public static class Md5Extensions
{
    /// <summary>Adds a text to a running hash. The final text completes the hash.</summary>
    public static void AppendStringToHash(this HashAlgorithm? md5, string? value, bool isFinal)
    {
        if (md5 == null || value == null)
            return;
        var bytes = Encoding.UTF8.GetBytes(value);
        if (isFinal)
            md5.TransformFinalBlock(bytes, 0, bytes.Length);
        else
            md5.TransformBlock(bytes, 0, bytes.Length, null, 0);
    }
}
