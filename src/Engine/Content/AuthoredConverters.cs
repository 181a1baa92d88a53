/*
 * Supplies converters that read JSON lists, numbers and quoted texts into vectors, rotations,
 * hashes and fixed strings. The list forms go through Numbers, which accepts only an exact count
 * of numbers. Refused values end in Wrong, whose exception carries the JSON path and position for
 * the error report.
 */
using System.Numerics;
using Engine.Entities;
using Engine.Maths;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Engine.Content;

/// <summary>How the small values of the engine are written in authored files.</summary>
public static class AuthoredConverters
{
    /// <summary>Vectors as lists of numbers; rotations in degrees, a yaw or [pitch, yaw, roll]; scenes, clips and the like by
    /// their names; short texts as texts; enums by name.</summary>
    public static JsonConverter[] All =>
    [
        new NumbersJson<Vector2>(2, numbers => new Vector2(numbers[0], numbers[1])),
        new NumbersJson<Vector3>(3, numbers => new Vector3(numbers[0], numbers[1], numbers[2])),
        new NumbersJson<Vector4>(4, numbers => new Vector4(numbers[0], numbers[1], numbers[2], numbers[3])),
        new RotationJson(),
        new TextJson<Hash128>(text => text.Length == 0 ? default : Hash128.Of(text)),
        new TextJson<FixedString32>(text => text),
        new TextJson<FixedString64>(text => text),
        new TextJson<FixedString128>(text => text),
        new Newtonsoft.Json.Converters.StringEnumConverter(),
    ];

    abstract class ReadOnlyJson<T> : JsonConverter<T>
    {
        /// <summary>
        /// With this false, the serializer writes such values in its default way and does not call
        /// WriteJson.
        /// </summary>
        public override bool CanWrite => false;
        public override void WriteJson(JsonWriter writer, T? value, JsonSerializer serializer) => throw new NotSupportedException();
    }

    sealed class NumbersJson<T>(int count, Func<float[], T> make) : ReadOnlyJson<T>
    {
        public override T ReadJson(JsonReader reader, Type type, T? existing, bool hasExisting, JsonSerializer serializer) =>
            make(Numbers(reader, count));
    }

    sealed class RotationJson : ReadOnlyJson<Quaternion>
    {
        public override Quaternion ReadJson(JsonReader reader, Type type, Quaternion existing, bool hasExisting, JsonSerializer serializer)
        {
            // A bare number is a yaw, so 90 turns a quarter to the side. Anything else must be a
            // list of three angles in degrees.
            if (reader.TokenType is JsonToken.Integer or JsonToken.Float)
                return Euler.Yaw(Convert.ToSingle(reader.Value) * Euler.ToRadians);
            var turns = Numbers(reader, 3);
            return Euler.Zxy(new Vector3(turns[0], turns[1], turns[2]) * Euler.ToRadians);
        }
    }

    sealed class TextJson<T>(Func<string, T> make) : ReadOnlyJson<T>
    {
        /// <summary>
        /// A JSON null is refused too, since its token is not a string; an empty text is passed on
        /// to make.
        /// </summary>
        public override T ReadJson(JsonReader reader, Type type, T? existing, bool hasExisting, JsonSerializer serializer) =>
            reader.TokenType == JsonToken.String ? make((string)reader.Value!) : throw Wrong(reader, "a text in quotes");
    }

    static float[] Numbers(JsonReader reader, int count)
    {
        // Load consumes the whole value, as the serializer expects of a converter. Integers and
        // floats may be mixed: [1, 2.5, 3] passes for a count of 3, [1, 2] does not.
        if (JToken.Load(reader) is JArray list && list.Count == count && list.All(IsNumber)) return [.. list.Select(item => (float)item)];
        throw Wrong(reader, $"a list of {count} numbers");

        static bool IsNumber(JToken token) => token.Type is JTokenType.Integer or JTokenType.Float;
    }

    static JsonSerializationException Wrong(JsonReader reader, string wanted)
    {
        // A reader without line information gives 0 for line and position. After Numbers the
        // reader stands on the value's last token, so that position is reported.
        var line = reader as IJsonLineInfo;
        return new JsonSerializationException($"'{reader.Path}' needs {wanted}.", reader.Path, line?.LineNumber ?? 0, line?.LinePosition ?? 0, null);
    }
}
