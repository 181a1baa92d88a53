/*
 * Represents one script value as a raw reference that is read through the bridge of its engine.
 * The context is looked up at each access and not stored, so a value follows the engine's
 * CurrentContext. The As methods read the native value and then give up the wrapper, whereas the
 * type checks, Get and the array methods leave it usable. Values obtained from this one are
 * wrapped by the engine and have to be disposed separately.
 */
using Newtonsoft.Json;

namespace JSBridge;

sealed class JSCJsValue(JSCEngine engine, ValuePools pools) : PooledJsValue(pools)
{
    const string NoArray = "value type is not an array";

    readonly JSCEngine _engine = engine;
    readonly IJavaScriptCoreBridge _bridge = engine.Bridge;

    public override bool IsBoolean => _bridge.JSValueIsBoolean(Context, ValueRef);
    public override bool IsObject => _bridge.JSValueIsObject(Context, ValueRef);
    public override bool IsArray => _bridge.JSValueIsArray(Context, ValueRef);
    public override bool IsString => _bridge.JSValueIsString(Context, ValueRef);
    public override bool IsNumber => _bridge.JSValueIsNumber(Context, ValueRef);
    public override bool IsNull => _bridge.JSValueIsNull(Context, ValueRef);
    public override bool IsUndefined => _bridge.JSValueIsUndefined(Context, ValueRef);

    nint Context => _engine.CurrentContext;
    /// <summary>
    /// Reverses the cast to ulong in JSCEngine.Wrap.
    /// </summary>
    nint ValueRef => (nint)Handle;
    nint ObjectRef => _bridge.valueAsObject(Context, ValueRef);

    public override bool AsBoolean() => DisposeAndReturn(_bridge.valueAsBool(Context, ValueRef));

    public override string AsString() => DisposeAndReturn(_bridge.valueAsString(Context, ValueRef));

    public override double AsNumber() => DisposeAndReturn(_bridge.valueAsDouble(Context, ValueRef));

    /// <summary>
    /// Null and undefined have no properties, so they give false without a native lookup.
    /// </summary>
    public override bool HasProperty(string propertyName) =>
        !IsNullOrUndefined && _bridge.JSValueHasProperty(Context, ValueRef, propertyName);

    public override JsValue Get(int propertyIndex) =>
        _engine.Wrap(_bridge.JSObjectPropertyByIndex(Context, ObjectRef, (uint)propertyIndex));

    public override JsValue Get(string propertyName) =>
        _engine.Wrap(_bridge.JSObjectPropertyByName(Context, ObjectRef, propertyName));

    public override int GetArrayLength() => IsArray ? _bridge.JSArrayGetCount(Context, ValueRef) : throw NotAnArray();

    public override JsValue GetArrayElement(int index) =>
        IsArray
            ? _engine.Wrap(_bridge.JSArrayGetValueAtIndex(Context, ValueRef, index))
            : throw new ArgumentException($"{NoArray}: {LogJsValue(this)}");

    public override JsValue GetPropertyNames()
    {
        // The native list is released once its names are copied. They then pass through JSON to
        // become a script array, so an object with the properties a and b gives ["a","b"], which
        // callers read with GetArrayLength and GetArrayElement.
        var list = _bridge.JSObjectCopyPropertyNames(Context, ObjectRef);
        var names = new string[_bridge.JSPropertyNameArrayGetCount(list)];
        for (var i = 0; i < names.Length; i++)
            names[i] = _bridge.JSStringGetUTF8CStringCopy(Context, _bridge.JSPropertyNameArrayGetNameAtIndex(list, i));
        _bridge.JSPropertyNameArrayRelease(list);
        return _engine.ValueFromJsonString(JsonConvert.SerializeObject(names));
    }

    /// <summary>Compares values loosely, like <c>==</c> in scripts.</summary>
    public override bool Equals(JsValue? other)
    {
        // A reference has meaning only within its own engine, so values of two engines are unequal
        // even if their contents match.
        if (other is not JSCJsValue value || value._engine != _engine)
            return false;
        return value == this || _bridge.JSValueIsEqual(Context, ValueRef, value.ValueRef);
    }

    public override void Protect()
    {
        if (!IsInPool)
            _engine.Protect(ValueRef);
    }

    public override void Unprotect()
    {
        // Release ends the protection through this method, so IsInPool must still be false at that
        // moment, or the native value stays protected.
        if (!IsInPool)
            _engine.Unprotect(ValueRef);
    }

    /// <summary>
    /// Text comes back without quotes, while null, arrays and objects are written as JSON, such as
    /// [1,2]. The wrapper is not given up, which lets error messages use it.
    /// </summary>
    public override string ToStringWithoutPooling() =>
        IsBoolean || IsNumber || IsString
            ? _bridge.valueAsString(Context, ValueRef)
            : _bridge.JSValueJsonStringify(Context, ValueRef);

    protected override void Release() => Unprotect();

    protected override Exception NotAnArray() => new ArgumentException(NoArray);
}
