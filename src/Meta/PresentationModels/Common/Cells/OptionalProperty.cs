/*
 * Lets a setting tell "not given" from "given as the default value", such as a scale of 0. The
 * converter reads a bare value and passes it to the constructor, which marks it as set; a key that
 * is absent never reaches the converter.
 */
using Newtonsoft.Json;

namespace Pexa.Meta.PresentationModels;

/// <summary>An option that may be left unset. Files write its value, or leave it out.</summary>
[JsonConverter(typeof(OptionalPropertyJson))]
public struct OptionalProperty<T>(T value)
{
    T _value = value;

    /// <summary>
    /// The initializer runs only with the constructor. A field that was never assigned is the
    /// struct's default and reads false.
    /// </summary>
    public bool HasValue { get; private set; } = true;

    public T Value
    {
        readonly get =>
            HasValue ? _value : throw new InvalidOperationException($"OptionalProperty<{typeof(T).Name}> has no value");
        set
        {
            _value = value;
            HasValue = true;
        }
    }

    public static implicit operator OptionalProperty<T>(T value) => new(value);

    public void Clear() => this = default;
}

sealed class OptionalPropertyJson : JsonConverter
{
    public override bool CanWrite => false;

    public override bool CanConvert(Type objectType) => true;

    /// <summary>
    /// For OptionalProperty&lt;float&gt;, the JSON 1.5 is read as a float and wrapped.
    /// </summary>
    public override object? ReadJson(
        JsonReader reader,
        Type objectType,
        object? existingValue,
        JsonSerializer serializer
    ) => Activator.CreateInstance(objectType, serializer.Deserialize(reader, objectType.GenericTypeArguments[0]));

    public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer) =>
        throw new NotSupportedException();
}
