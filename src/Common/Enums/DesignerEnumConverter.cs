/*
 * Turns authored JSON values into designer enum structs. Text is split at '|', each name is looked
 * up in the EnumNamesBlob, and the numbers are joined with OR. Writing gives the plain number,
 * which reading also accepts.
 */
using Newtonsoft.Json;

namespace Pexa.Common.Enums;

/// <summary>Converts the names of designer enum values in authored files, such as "Bat", or "Melee | Fire" for several
/// bits.</summary>
public sealed class DesignerEnumConverter(EnumNamesBlob names) : JsonConverter
{
    public override bool CanConvert(Type type) => type.IsValueType && type.IsAssignableTo(typeof(IDesignerEnum));

    public override object ReadJson(JsonReader reader, Type type, object? existing, JsonSerializer serializer)
    {
        var value = 0;
        // A number is taken as it is, without a check that it has a name.
        if (reader.TokenType == JsonToken.Integer)
            value = Convert.ToInt32(reader.Value);
        else
            foreach (var name in $"{reader.Value}".Split('|', StringSplitOptions.TrimEntries))
                value |= names.TryGetValue(type, name, out var bits) ? bits : throw Unknown(reader, type, name);
        // The type is known only at run time, so the struct is built through a constructor that
        // accepts an int.
        return Activator.CreateInstance(type, value)!;
    }

    public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer) =>
        writer.WriteValue(((IDesignerEnum)value!).Value);

    JsonSerializationException Unknown(JsonReader reader, Type type, string name)
    {
        // A reader without line information leads to position 0.
        var lineInfo = reader as IJsonLineInfo;
        return new JsonSerializationException(
            $"{type.Name} has no '{name}'.{Nearest.Hint(name, names.NamesOf(type))}",
            reader.Path,
            lineInfo?.LineNumber ?? 0,
            lineInfo?.LinePosition ?? 0,
            null
        );
    }
}
