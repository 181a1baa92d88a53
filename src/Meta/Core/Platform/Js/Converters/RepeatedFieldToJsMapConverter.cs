using System.Globalization;
using Google.Protobuf.Collections;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pexa.Platform.Js.Converters;

/// <summary>Writes a list of a protobuf message as an object whose keys are ids. If an id occurs twice, the call
/// fails.</summary>
public sealed class RepeatedFieldToJsMapConverter<T>(Func<T, int> keyGetter, Func<T, object> valueGetter)
    : JsonConverter
{
    public override bool CanConvert(Type objectType) => objectType == typeof(RepeatedField<T>);

    public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer)
    {
        var map = new JObject();
        foreach (var element in value as IEnumerable<T> ?? [])
            map.Add(keyGetter(element).ToString(CultureInfo.InvariantCulture), JToken.FromObject(valueGetter(element)));
        map.WriteTo(writer);
    }

    public override object ReadJson(
        JsonReader reader,
        Type objectType,
        object? existingValue,
        JsonSerializer serializer
    ) => throw new NotSupportedException("Arguments of rules are only written.");
}
