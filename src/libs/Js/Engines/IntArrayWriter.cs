using Newtonsoft.Json;

namespace JSBridge;

/// <summary>Writes arrays of whole numbers without creating an object for each number. The player's progress holds about
/// a thousand, and most functions receive it.</summary>
sealed class IntArrayWriter : JsonConverter<int[]>
{
    public override bool CanRead => false;

    public override void WriteJson(JsonWriter writer, int[]? value, JsonSerializer serializer)
    {
        writer.WriteStartArray();
        foreach (var number in value!)
            writer.WriteValue(number);
        writer.WriteEndArray();
    }

    public override int[] ReadJson(
        JsonReader reader,
        Type objectType,
        int[]? existingValue,
        bool hasExistingValue,
        JsonSerializer serializer
    ) => throw new NotSupportedException("Arguments of functions are only written.");
}
