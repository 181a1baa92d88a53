using JSBridge;

namespace JsTools;

public interface IJsConverter<out T>
{
    /// <param name="value">Value to convert. The caller does not read it afterwards, and disposes it if the converter
    /// has not consumed it.</param>
    T Convert(JsValue value);
}

/// <summary>Converts a whole object at once. The caller disposes the view.</summary>
public interface IJsMapConverter<out T>
{
    T Convert(JsDictionary jsMap);
}

/// <summary>A converter that calls a function.</summary>
public class JsConverter<T>(Func<JsValue, T> convert) : IJsConverter<T>
{
    public T Convert(JsValue value) => convert(value);
}

/// <summary>Returns the value itself. It must be used for calls without pooling.</summary>
public sealed class ConverterToJSValue() : JsConverter<JsValue>(value => value);
