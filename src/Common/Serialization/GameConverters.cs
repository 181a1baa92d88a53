using Kestro.QuibGF.State.Utils;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pexa.Common.Serialization;

/// <summary>How the game's own small types are written in authored files: designer enums and physics
/// categories by name, several with a bar between them; intervals as [from, to]; what is found by the hash
/// of its name by that name.</summary>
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
        public override bool CanWrite => false;

        public override bool CanConvert(Type type) =>
            type.IsGenericType && type.GetGenericTypeDefinition() == typeof(NameHash<>);

        public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer) =>
            throw new NotSupportedException();

        public override object ReadJson(JsonReader reader, Type type, object? old, JsonSerializer serializer)
        {
            var (line, column) = reader is IJsonLineInfo place ? (place.LineNumber, place.LinePosition) : (0, 0);
            var name =
                reader.Value as string
                ?? throw new JsonSerializationException(
                    "A name in quotes is expected here.",
                    reader.Path,
                    line,
                    column,
                    null
                );
            return Activator.CreateInstance(type, name.Length == 0 ? 0 : SimStateStringUtils.ComputeHash(name))!;
        }
    }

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
