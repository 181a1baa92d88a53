using Newtonsoft.Json;

namespace JSBridge;

/// <summary>Writes values with the first of several converters that fits. The serializer asks each of its converters about
/// each value that it writes, so this class stands for all of them and remembers the answer for each type.</summary>
sealed class ArgumentConverters(params JsonConverter[] first) : JsonConverter
{
    readonly List<JsonConverter> _converters = [.. first];
    readonly Dictionary<Type, JsonConverter?> _converterByType = [];

    public override bool CanRead => false;

    public void Add(JsonConverter converter)
    {
        _converters.Add(converter);
        _converterByType.Clear();
    }

    public override bool CanConvert(Type objectType) => Find(objectType) != null;

    public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer) =>
        Find(value!.GetType())!.WriteJson(writer, value, serializer);

    public override object ReadJson(
        JsonReader reader,
        Type objectType,
        object? existingValue,
        JsonSerializer serializer
    ) => throw new NotSupportedException("Arguments of functions are only written.");

    JsonConverter? Find(Type type)
    {
        if (!_converterByType.TryGetValue(type, out var converter))
            _converterByType[type] = converter = _converters.Find(candidate => candidate.CanConvert(type));
        return converter;
    }
}
