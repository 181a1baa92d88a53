/*
 * Puts ready-made JSON into Newtonsoft output: the converter accepts types that implement
 * IJsonCacheable and writes the text of GetJson unchanged.
 */
using Newtonsoft.Json;

namespace Kestro.Json;

/// <summary>Object that provides its own JSON.</summary>
public interface IJsonCacheable
{
    string GetJson();
}

public sealed class JsonCacheableConverter : JsonConverter
{
    /// <summary>
    /// Makes Newtonsoft read these types in its default way, without calling ReadJson.
    /// </summary>
    public override bool CanRead => false;

    public override bool CanConvert(Type objectType) => typeof(IJsonCacheable).IsAssignableFrom(objectType);

    /// <summary>
    /// The text isn't validated, so GetJson must return one complete JSON value.
    /// </summary>
    public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer) =>
        writer.WriteRawValue(((IJsonCacheable)value!).GetJson());

    public override object ReadJson(
        JsonReader reader,
        Type objectType,
        object? existingValue,
        JsonSerializer serializer
    ) => throw new NotImplementedException();
}
