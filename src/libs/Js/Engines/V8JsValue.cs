/*
 * Represents one script value by its handle and passes questions about it to the engine's bridge.
 * Reading a child wraps the child's own handle in another pooled value, while AsBoolean, AsString
 * and AsNumber hand their result to DisposeAndReturn, so the value should be read that way once.
 * Release gives the handle back to the bridge.
 */
using Engine.Hosting;

namespace JSBridge.V8;

sealed class V8JsValue(V8Engine engine, ValuePools pools) : PooledJsValue(pools)
{
    readonly IV8Bridge _bridge = engine.Bridge;

    ~V8JsValue()
    {
        // Finalisers run on their own thread, where the bridge must not be used, so the handle is
        // queued for MaybeGC.
        if (!IsInPool)
            engine.Abandoned.Enqueue(Handle);
    }

    public override bool IsBoolean => _bridge.JSValueIsBoolean(Handle);
    public override bool IsObject => _bridge.JSValueIsObject(Handle);
    public override bool IsArray => _bridge.JSValueIsArray(Handle);
    public override bool IsString => _bridge.JSValueIsString(Handle);
    public override bool IsNumber => _bridge.JSValueIsNumber(Handle);
    /// <summary>
    /// Handle 0 counts as null without asking the bridge.
    /// </summary>
    public override bool IsNull => Handle == 0 || _bridge.JSValueIsNull(Handle);
    public override bool IsUndefined => _bridge.JSValueIsUndefined(Handle);

    /// <summary>
    /// The bridge is read before DisposeAndReturn runs, while the handle is still valid.
    /// </summary>
    public override bool AsBoolean() => DisposeAndReturn(_bridge.JSValueAsBool(Handle));

    public override string AsString() => DisposeAndReturn(engine.ReadString(Handle));

    public override double AsNumber() => DisposeAndReturn(_bridge.JSValueAsNumber(Handle));

    public override bool HasProperty(string propertyName) =>
        !IsNullOrUndefined && _bridge.JSValueHasProperty(Handle, propertyName);

    public override JsValue Get(int propertyIndex) => Pools.Wrap(_bridge.JSValueGetElement(Handle, propertyIndex));

    public override JsValue Get(string propertyName) => Pools.Wrap(_bridge.JSValueGetProperty(Handle, propertyName));

    public override int GetArrayLength() => _bridge.JSValueGetArrayLength(Handle);

    public override JsValue GetArrayElement(int index) => Pools.Wrap(_bridge.JSValueGetArrayElement(Handle, index));

    public override JsValue GetPropertyNames() => Pools.Wrap(_bridge.JSValueGetPropertyNames(Handle));

    /// <summary>
    /// Handles have a meaning only within one bridge, so values of different bridges are unequal
    /// without a comparison.
    /// </summary>
    public override bool Equals(JsValue? other) =>
        other is V8JsValue value && value._bridge == _bridge && _bridge.JSValueEquals(value.Handle, Handle);

    public override string ToStringWithoutPooling()
    {
        // Strings are read directly because JSON would add quotes and escapes. Nothing here
        // disposes the value, so it stays usable.
        if (IsString)
            return engine.ReadString(Handle);
        return IsNumber ? NumberText(_bridge.JSValueAsNumber(Handle)) : engine.ReadJson(Handle);
    }

    protected override void Release() => _bridge.DisposeJsValue(Handle);

    protected override Exception NotAnArray() => new JSException("The value is not an array");

    protected override Exception NotAnObject()
    {
        // Logs the content first, since the exception is only returned here for the caller to
        // throw.
        Log.Error(LogJsValue(this));
        return base.NotAnObject();
    }
}
