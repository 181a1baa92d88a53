/*
 * Holds small stateless helpers that hash text, format nullable structs, compare integers with
 * enums and dispose references that may be null.
 */
using System.Security.Cryptography;
using System.Text;
using Engine.Hosting;

namespace Kestro.Utils;

public static class Md5Extensions
{
    /// <summary>Feeds text into a running hash. The last one completes it.</summary>
    public static void AppendStringToHash(this HashAlgorithm? md5, string? value, bool isFinal)
    {
        // Only a final call with a text that isn't null completes the hash.
        if (md5 == null || value == null) return;
        var bytes = Encoding.UTF8.GetBytes(value);
        // The state stays in the hash object between calls, so "ab" followed by a final "c" gives
        // the same hash as a single final "abc".
        if (isFinal) md5.TransformFinalBlock(bytes, 0, bytes.Length);
        else md5.TransformBlock(bytes, 0, bytes.Length, null, 0);
    }
}

public static class NullableExtensions
{
    public static string ToStrIfNull<T>(this T? nullable, string nullStr) where T : struct => nullable?.ToString() ?? nullStr;
}

public static class EnumExtensions
{
    public static bool IsEqual(this int number, Enum? e)
    {
        try
        {
            // The throw sends a null enum into the same catch as a value too large for an int, so
            // both are logged and count as unequal.
            return Convert.ToInt32(e ?? throw new ArgumentNullException(nameof(e))) == number;
        }
        catch (Exception error)
        {
            Log.Error(error.ToString());
            return false;
        }
    }
}

public static class IDisposableExtensions
{
    public static void DisposeSafe(this IDisposable? disposable) => disposable?.Dispose();
}
