using System.Globalization;

namespace JSBridge;

/// <summary>Thrown when a script fails or returns a value of the wrong type.</summary>
public sealed class JSException(string message, Exception? inner = null) : Exception(message, inner);

/// <summary>One value in an engine. The code that receives a value owns it and must read it, pass it to a view or
/// dispose it. The <c>As</c> methods and <see cref="ToString"/> consume the value, which means that they dispose it.
/// Type checks and property access do not. Disposing a value twice has no effect.</summary>
public abstract class JsValue : IEquatable<JsValue>, IDisposable
{
    public bool IsInPool { get; protected internal set; }

    public abstract bool IsBoolean { get; }

    /// <summary>Whether the value is an object. Arrays are objects too.</summary>
    public abstract bool IsObject { get; }
    public abstract bool IsArray { get; }
    public abstract bool IsString { get; }
    public abstract bool IsNumber { get; }
    public abstract bool IsNull { get; }
    public abstract bool IsUndefined { get; }
    public virtual bool IsMagic => false;
    public bool IsNullOrUndefined => IsNull || IsUndefined;

    public JsValue this[string propertyName] => Get(propertyName);
    public JsValue this[int propertyIndex] => Get(propertyIndex);

    /// <summary>Returns a view that becomes the owner of the value.</summary>
    public abstract JsList AsArray();

    /// <inheritdoc cref="AsArray"/>
    public abstract JsDictionary AsDictionary();

    public abstract bool AsBoolean();
    public abstract string AsString();
    public abstract double AsNumber();

    public int AsInteger() => (int)AsNumber();

    public long AsLong() => (long)AsNumber();

    public float AsFloat() => (float)AsNumber();

    public abstract bool HasProperty(string propertyName);
    public abstract JsValue Get(int propertyIndex);

    /// <summary>Returns a property, or undefined if there is no such property.</summary>
    public abstract JsValue Get(string propertyName);
    public abstract int GetArrayLength();
    public abstract JsValue GetArrayElement(int index);
    public abstract JsValue GetPropertyNames();
    public abstract bool Equals(JsValue? other);

    /// <summary>Protects the value from the engine's garbage collector until <see cref="Unprotect"/> is
    /// called.</summary>
    public virtual void Protect() { }

    public virtual void Unprotect() { }

    public abstract void Dispose();

    /// <summary>Returns texts unchanged and objects as JSON.</summary>
    public abstract string ToStringWithoutPooling();

    /// <inheritdoc cref="ToStringWithoutPooling"/>
    public override string ToString()
    {
        using (this)
            return ToStringWithoutPooling();
    }

    public string ToString_Internal() => IsInPool || IsNullOrUndefined ? "" : ToStringWithoutPooling();

    /// <summary>Returns one line that describes the value for the log. The value is consumed unless it is null or
    /// undefined.</summary>
    public static string LogJsValue(JsValue value)
    {
        if (value.IsNull)
            return "Null";
        if (value.IsArray)
        {
            using var list = value.AsArray();
            return $"Array [{string.Join(", ", list.Select(LogAndDispose))}]";
        }
        if (value.IsObject)
        {
            using var map = value.AsDictionary();
            return $"Object [{string.Join(", ", map.Select(entry => $"{entry.Key}: {LogAndDispose(entry.Value)}"))}]";
        }
        if (value.IsBoolean)
            return $"Boolean {value.AsBoolean()}";
        if (value.IsNumber)
            return $"Number {NumberText(value.AsNumber())}";
        if (value.IsString)
            return $"String {value.AsString()}";
        return value.IsUndefined ? "Undefined" : "";
    }

    protected static string NumberText(double number) => number.ToString("G15", CultureInfo.InvariantCulture);

    static string LogAndDispose(JsValue value)
    {
        using (value)
            return LogJsValue(value);
    }
}
