using System.Security.Cryptography;
using System.Text;

namespace Kestro.Utils;

public static class Md5Extensions
{
    /// <summary>Feeds text into a running hash. The last one completes it.</summary>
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
