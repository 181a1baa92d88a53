using JSBridge;

namespace JsTools;

public interface IJsConverter<out T>
{
    /// <param name="value">The caller does not read it afterwards, and disposes it in case the converter has not used
    /// it up.</param>
    T Convert(JsValue value);
}

/// <summary>Reads a whole object at once; the view stays the caller's.</summary>
public interface IJsMapConverter<out T>
{
    T Convert(JsDictionary jsMap);
}

/// <summary>A converter that is one function.</summary>
public class JsConverter<T>(Func<JsValue, T> convert) : IJsConverter<T>
{
    public T Convert(JsValue value) => convert(value);
}

/// <summary>Hands the value on unread; for calls without pooling.</summary>
public sealed class ConverterToJSValue() : JsConverter<JsValue>(value => value);
