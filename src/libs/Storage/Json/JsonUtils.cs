/*
 * Reads typed values from Newtonsoft tokens. The getters that take a name find the value with
 * GetNode, and Get converts it or returns the default if nothing was found. The vector methods
 * first pick the token that holds the components, then read each one by name. The As methods
 * convert a token directly and know no default.
 */
using System.Numerics;
using Newtonsoft.Json.Linq;

namespace Kestro.Json;

/// <summary>Reads named values that may be missing. A value that exists but can't be converted throws an
/// exception.</summary>
public static class JsonUtils
{
    /// <summary>Returns a member of an object, or of the first object in a list that has it. Nested objects aren't
    /// searched.</summary>
    public static JToken? GetNode(JToken? node, string name) =>
        node switch
        {
            JObject obj => obj[name],
            JArray array => array.Select(item => GetNode(item, name)).FirstOrDefault(found => found != null),
            _ => null,
        };

    public static string? GetText(JToken? node, string name, string? defaultValue = null) =>
        Get(node, name, defaultValue);

    public static int GetInt(JToken? node, string name, int defaultValue = 0) => Get(node, name, defaultValue);

    public static long GetLong(JToken? node, string name, long defaultValue = 0) => Get(node, name, defaultValue);

    public static float GetFloat(JToken? node, string name, float defaultValue = 0) => Get(node, name, defaultValue);

    public static double GetDouble(JToken? node, string name, double defaultValue = 0) => Get(node, name, defaultValue);

    /// <summary>
    /// Compares the text instead of converting it, so 1, "1", true and "True" are true. Any other
    /// value that exists, such as "yes" or 2, is false and doesn't give the default.
    /// </summary>
    public static bool GetBool(JToken? node, string name, bool defaultValue = false) =>
        GetNode(node, name) is { } found ? found.ToString().ToUpperInvariant() is "1" or "TRUE" : defaultValue;

    /// <summary>
    /// A JSON null counts as found, so the default isn't used: GetText then returns null, and the
    /// number getters throw.
    /// </summary>
    static T? Get<T>(JToken? node, string name, T? defaultValue) =>
        GetNode(node, name) is { } found ? found.Value<T>() : defaultValue;

    public static string? AsString(this JToken node) => node.Value<string>();

    public static int AsInt(this JToken node) => node.Value<int>();

    public static long AsLong(this JToken node) => node.Value<long>();

    public static float AsFloat(this JToken node) => node.Value<float>();

    public static double AsDouble(this JToken node) => node.Value<double>();

    /// <summary>
    /// Stricter than GetBool: the text "1" throws here.
    /// </summary>
    public static bool AsBool(this JToken node) => node.Value<bool>();

    public static List<T?> AsList<T>(this JToken array) => [.. array.Values<T>()];

    /// <summary>
    /// Without a name, the node itself is the vector. Each component is searched separately, so the
    /// list [{"X":1},{"Y":2}] gives (1, 2).
    /// </summary>
    public static Vector2 GetVector2(JToken? node, string? vectorName, Vector2 defaultValue = default)
    {
        node = Vector(node, vectorName);
        return new(GetFloat(node, "X", defaultValue.X), GetFloat(node, "Y", defaultValue.Y));
    }

    public static Vector3 GetVector3(JToken? node, string? vectorName = null)
    {
        node = Vector(node, vectorName);
        return new(GetFloat(node, "X"), GetFloat(node, "Y"), GetFloat(node, "Z"));
    }

    /// <summary>Reads a vector. Missing components keep their previous values.</summary>
    public static void ParseVector3(JToken? node, ref Vector3 vector) => ParseVector3(node, null, ref vector);

    /// <inheritdoc cref="ParseVector3(JToken, ref Vector3)"/>
    public static void ParseVector3(JToken? node, string? vectorName, ref Vector3 vector)
    {
        // Only an object changes the vector; a list, a plain value or a missing node leaves it as
        // it was.
        if (Vector(node, vectorName) is JObject found)
            vector = new(
                GetFloat(found, "X", vector.X),
                GetFloat(found, "Y", vector.Y),
                GetFloat(found, "Z", vector.Z)
            );
    }

    static JToken? Vector(JToken? node, string? name) => string.IsNullOrEmpty(name) ? node : GetNode(node, name);

    /// <summary>Reads an enum member by name, ignoring case, or by number.</summary>
    public static T GetEnum<T>(JToken? node, string name, T defaultValue = default)
        where T : struct, Enum => TryGetEnum(node, name, out T value) ? value : defaultValue;

    /// <summary>
    /// A missing value is read as an empty text, which fails to parse and gives false. A number
    /// succeeds even if no member has it.
    /// </summary>
    public static bool TryGetEnum<T>(JToken? node, string name, out T value)
        where T : struct, Enum => Enum.TryParse(GetText(node, name, ""), true, out value);
}
