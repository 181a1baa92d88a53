/*
 * Formats a nullable struct as text, or gives the passed text when there is no value.
 */
namespace Kestro.Utils;

public static class NullableExtensions
{
    public static string ToStrIfNull<T>(this T? nullable, string nullStr)
        where T : struct => nullable?.ToString() ?? nullStr;
}
