using Engine.Content;
using Kestro.QuibGF.State.Utils;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pexa.Common.LocoStateMachine.Serialization;

/// <summary>Lets a number that is the hash of a name be written as that name.</summary>
sealed class NameHashJson : JsonConverter<int>
{
    public override int ReadJson(JsonReader reader, Type type, int old, bool exists, JsonSerializer serializer) =>
        reader.TokenType == JsonToken.String ? (int)SimStateStringUtils.ComputeHash((string)reader.Value!) : Convert.ToInt32(reader.Value);

    public override void WriteJson(JsonWriter writer, int value, JsonSerializer serializer) => writer.WriteValue(value);
}
