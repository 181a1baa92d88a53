/*
 * Builds the Json.NET converters that turn authored text into the game's values. Designer enums
 * and hashed names have converter classes, while physics categories and intervals are parsed from
 * a token by short functions, the former through Flags. An unknown category, an interval without
 * exactly two elements or a hashed name that isn't a string throws an exception.
 */
using Kestro.QuibGF.State.Utils;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pexa.Common.Serialization;

/// <summary>Converters for the game's own types in authored files. Designer enums and physics categories are written by
/// name, several of them separated by a bar. Intervals are written as [from, to]. What is stored by the hash of its
/// name is written as the name.</summary>
public static class GameConverters
{
    public static JsonConverter[] For(EnumNamesBlob names) =>
        [
            new DesignerEnumConverter(names),
            new NameHashConverter(),
            ContentConverters.For(token => new PhysicsCategoryTags((uint)Flags<EngineConstants.PhysicsEnum>(token))),
            ContentConverters.For(token =>
                token is JArray { Count: 2 } ends
                    ? new Interval((float)ends[0], (float)ends[1])
                    : throw new FormatException("[from, to] is expected here.")
            ),
        ];

    sealed class NameHashConverter : JsonConverter
    {
        /// <summary>
        /// Json.NET therefore writes these values in its default way and doesn't call WriteJson.
        /// </summary>
        public override bool CanWrite => false;

        /// <summary>
        /// Matches NameHash&lt;&gt; for every type argument, so ReadJson has to create the exact
        /// type it is given.
        /// </summary>
        public override bool CanConvert(Type type) =>
            type.IsGenericType && type.GetGenericTypeDefinition() == typeof(NameHash<>);

        public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer) =>
            throw new NotSupportedException();

        public override object ReadJson(JsonReader reader, Type type, object? old, JsonSerializer serializer)
        {
            var (line, column) = reader is IJsonLineInfo lineInfo
                ? (lineInfo.LineNumber, lineInfo.LinePosition)
                : (0, 0);
            // Value is null for a JSON null or the start of an object, and not a string for a
            // number, so all of these are rejected.
            var name =
                reader.Value as string
                ?? throw new JsonSerializationException(
                    "A name in quotes is expected here.",
                    reader.Path,
                    line,
                    column,
                    null
                );
            // The constructor is looked up at run time, so the compiler won't notice if NameHash<>
            // loses the one that takes a hash. An empty name becomes 0 without being hashed.
            return Activator.CreateInstance(type, name.Length == 0 ? 0 : SimStateStringUtils.ComputeHash(name))!;
        }
    }

    /// <summary>
    /// Combines the named values bit by bit: with A = 1 and B = 4, the text "A | B" gives 5. Empty
    /// parts add nothing, so an empty text gives 0. Names are case-sensitive, and TryParse also
    /// accepts a number in place of a name.
    /// </summary>
    static T Flags<T>(JToken token)
        where T : struct, Enum
    {
        var sum = 0L;
        foreach (var name in ContentConverters.Text(token).Split('|', StringSplitOptions.TrimEntries))
            sum |=
                name.Length == 0 ? 0
                : Enum.TryParse<T>(name, out var value) ? Convert.ToInt64(value)
                : throw new FormatException($"there is no category '{name}'.{Nearest.Hint(name, Enum.GetNames<T>())}");
        return (T)Enum.ToObject(typeof(T), sum);
    }
}
