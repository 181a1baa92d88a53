namespace JsTools;

/// <summary>Converters for simple types. The converters for numbers return -1 if the value is not a number.</summary>
public static class PrimitiveTypesConverters
{
    public sealed class IntJsConverter() : JsConverter<int>(value => value.AsIntegerOrDefault(-1));

    public sealed class NullableIntJsConverter() : JsConverter<int?>(JsExtensions.AsIntegerOrNull);

    public sealed class LongJsConverter() : JsConverter<long>(value => value.AsLongOrDefault(-1));

    public sealed class FloatJsConverter() : JsConverter<float>(value => value.AsFloatOrDefault(-1));

    public sealed class DoubleJsConverter() : JsConverter<double>(value => value.AsNumberOrNull() ?? -1);

    /// <summary>Converts any value except null to text.</summary>
    public sealed class StringJsConverter()
        : JsConverter<string?>(value => value.AsConverted(present => present.ToString()));

    public sealed class BoolJsConverter() : JsConverter<bool>(value => value.AsBoolean());

    public sealed class CharJsConverter() : JsConverter<char>(value => char.Parse(value.AsString()));
}
