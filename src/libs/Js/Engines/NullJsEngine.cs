using System.Diagnostics.CodeAnalysis;

namespace JSBridge;

/// <summary>An engine that runs no scripts and returns the same empty value for everything.</summary>
public sealed class NullJsEngine() : NativeJsEngineBase(null)
{
    public override bool Execute(string source) => true;

    public override JsValue ValueByName(string name) => NullJsValue.nullValue;

    public override void SetValue(string name, Delegate value) { }

    public override JsValue CallFunction(string functionName, string? thisObject, object?[]? args) =>
        NullJsValue.nullValue;

    public override JsValue ValueFromJsonString(string json) => NullJsValue.nullValue;

    public override void Dispose() { }
}

/// <summary>A value without a type, which is not even null. It can be read any number of times.</summary>
public sealed class NullJsValue : JsValue
{
    public static readonly NullJsValue nullValue = new();

    NullJsValue() { }

    public override bool IsBoolean => false;
    public override bool IsObject => false;
    public override bool IsArray => false;
    public override bool IsString => false;
    public override bool IsNumber => false;
    public override bool IsNull => false;
    public override bool IsUndefined => false;

    /// <summary>Returns null, because there is no empty list.</summary>
    public override JsList AsArray() => null!;

    public override JsDictionary AsDictionary() => NullJsDictionary.nullValue;

    public override bool AsBoolean() => false;

    public override string AsString() => "";

    public override double AsNumber() => 0;

    public override bool HasProperty(string propertyName) => false;

    public override JsValue Get(int propertyIndex) => this;

    public override JsValue Get(string propertyName) => this;

    public override int GetArrayLength() => 0;

    public override JsValue GetArrayElement(int index) => this;

    public override JsValue GetPropertyNames() => this;

    public override bool Equals(JsValue? other) => false;

    public override void Dispose() { }

    public override string ToStringWithoutPooling() => "nullvalue";
}

/// <summary>A dictionary without properties. Added values appear only when it is enumerated.</summary>
public sealed class NullJsDictionary : JsDictionary
{
    public static readonly NullJsDictionary nullValue = new();

    NullJsDictionary() { }

    public override int Count => 0;

    public override JsValue this[string key] => NullJsValue.nullValue;

    public override bool TryGetValue(string key, [NotNullWhen(true)] out JsValue? value)
    {
        value = null;
        return false;
    }

    public override bool ContainsKey(string key) => false;
}
