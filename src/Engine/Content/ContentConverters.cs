using System.Numerics;
using Engine.Entities;
using Engine.Maths;
using Engine.Transforms;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Newtonsoft.Json.Serialization;

namespace Engine.Content;

/// <summary>Says how the engine's own types are written in authored files. Vectors are [x, y, z]. Rotations are a turn
/// to the side in degrees, or [x, y, z] in degrees, applied in the order of <see cref="Euler.Zxy"/>, or the four
/// numbers of a quaternion. Hashes and templates are written as names.</summary>
public static class ContentConverters
{
    public static readonly JsonConverter[] All =
    [
        new Reader<Vector2>(token => Floats(token, 2) is var n ? new Vector2(n[0], n[1]) : default),
        new Reader<Vector3>(token => Floats(token, 3) is var n ? new Vector3(n[0], n[1], n[2]) : default),
        new Reader<Vector4>(token => Floats(token, 4) is var n ? new Vector4(n[0], n[1], n[2], n[3]) : default),
        new Reader<Quaternion>(token =>
            token.Type is JTokenType.Float or JTokenType.Integer ? Euler.Yaw(token.Value<float>() * Euler.ToRadians)
            : Floats(token, 3, 4) is { Length: 4 } n ? new Quaternion(n[0], n[1], n[2], n[3])
            : Euler.Zxy(new Vector3(Floats(token, 3)) * Euler.ToRadians)
        ),
        new Reader<Hash128>(token => Text(token) is { Length: > 0 } name ? Hash128.Of(name) : default),
        new Reader<TemplateReference>(token => TemplateReference.Of(Text(token))),
        new Reader<FixedString32>(token => Text(token)),
        new Reader<FixedString64>(token => Text(token)),
        new Reader<FixedString128>(token => Text(token)),
        new Reader<FixedString512>(token => Text(token)),
    ];

    /// <summary>Makes a converter for a type, from a function that reads its JSON. The function throws a
    /// <see cref="FormatException"/> to say what it expected; that is reported with file and line.</summary>
    public static JsonConverter For<T>(Func<JToken, T> read) => new Reader<T>(read);

    public static string Text(JToken token) =>
        token.Type is JTokenType.String or JTokenType.Null
            ? token.Value<string>() ?? ""
            : throw new FormatException("A text in quotes is expected here.");

    static float[] Floats(JToken token, params ReadOnlySpan<int> lengths)
    {
        if (
            token is JArray list
            && lengths.Contains(list.Count)
            && list.All(item => item.Type is JTokenType.Float or JTokenType.Integer)
        )
            return [.. list.Select(item => item.Value<float>())];
        throw new FormatException($"A list of {string.Join(" or ", lengths.ToArray())} numbers is expected here.");
    }

    sealed class Reader<T>(Func<JToken, T> read) : JsonConverter<T>
    {
        public override bool CanWrite => false;

        public override void WriteJson(JsonWriter writer, T? value, JsonSerializer serializer) =>
            throw new NotSupportedException();

        public override T? ReadJson(
            JsonReader reader,
            Type type,
            T? existing,
            bool hasExisting,
            JsonSerializer serializer
        )
        {
            var lineInfo = reader as IJsonLineInfo;
            var line = lineInfo?.LineNumber ?? 0;
            var position = lineInfo?.LinePosition ?? 0;
            var path = reader.Path;
            try
            {
                return read(JToken.Load(reader));
            }
            catch (FormatException error)
            {
                throw new JsonSerializationException($"{path}: {error.Message}", path, line, position, error);
            }
        }
    }
}

/// <summary>Creates structs with their default values before they are read, and not with zeros.</summary>
sealed class AuthoredContracts : DefaultContractResolver
{
    public static readonly AuthoredContracts Instance = new();

    protected override JsonObjectContract CreateObjectContract(Type type)
    {
        var contract = base.CreateObjectContract(type);
        if (type == typeof(LocalTransform))
            contract.DefaultCreator = () => LocalTransform.Identity;
        else if (type.IsValueType)
            contract.DefaultCreator = () => Activator.CreateInstance(type)!;
        return contract;
    }
}
