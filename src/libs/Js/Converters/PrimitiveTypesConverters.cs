namespace JsTools;

/// <summary>Those for numbers answer what is no number with -1.</summary>
public static class PrimitiveTypesConverters
{
    public sealed class IntJsConverter() : JsConverter<int>(value => value.AsIntegerOrDefault(-1));

    public sealed class NullableIntJsConverter() : JsConverter<int?>(JsExtensions.AsIntegerOrNull);

    public sealed class LongJsConverter() : JsConverter<long>(value => value.AsLongOrDefault(-1));

    public sealed class FloatJsConverter() : JsConverter<float>(value => value.AsFloatOrDefault(-1));

    public sealed class DoubleJsConverter() : JsConverter<double>(value => value.AsNumberOrNull() ?? -1);

    /// <summary>The text form of anything but null.</summary>
    public sealed class StringJsConverter()
        : JsConverter<string?>(value => value.AsConverted(present => present.ToString()));

    public sealed class BoolJsConverter() : JsConverter<bool>(value => value.AsBoolean());

    public sealed class CharJsConverter() : JsConverter<char>(value => char.Parse(value.AsString()));
}
