using Jint;
using Jint.Runtime;
using Script = Jint.Native.JsValue;

namespace JSBridge.Managed;

public sealed class ManagedJavaScriptCoreBridge : IJavaScriptCoreBridge
{
    sealed record Value(Script Script, Context Context)
    {
        public int Protections;
    }

    sealed record Context(ScriptRealm Realm)
    {
        public readonly HashSet<nint> Values = [],
            Unprotected = [];
    }

    /// <summary>All objects with a reference. Groups and lists of values are stored as lists of references.</summary>
    readonly HandleTable<object> _handles = new();
    Action<string>? _failed;

    /// <summary>Number of groups, scopes, values and lists that are in use.</summary>
    public int Held => _handles.Count;

    Script this[nint value] => value == 0 ? Script.Undefined : Get<Value>(value).Script;

    public nint JSContextGroupCreate() => Add(new List<nint>());

    public void JSContextGroupRelease(nint group)
    {
        foreach (var context in Get<List<nint>>(group))
            JSGlobalContextRelease(context);
        _handles.Remove((ulong)group);
    }

    public nint JSGlobalContextCreateInGroup(nint group)
    {
        var context = Add(new Context(new ScriptRealm(message => _failed?.Invoke(message))));
        Get<List<nint>>(group).Add(context);
        return context;
    }

    public void JSGlobalContextRelease(nint ctx)
    {
        if (_handles.Find((ulong)ctx) is not Context context)
            return;
        foreach (var value in context.Values)
            _handles.Remove((ulong)value);
        _handles.Remove((ulong)ctx);
        context.Realm.Dispose();
    }

    public void JSValueProtect(nint ctx, nint value)
    {
        if (value == 0)
            return;
        Get<Value>(value).Protections++;
        Get<Context>(ctx).Unprotected.Remove(value);
    }

    public void JSValueUnprotect(nint ctx, nint value)
    {
        if (_handles.Find((ulong)value) is not Value held)
            return;
        if (held.Protections == 0)
            Free(value);
        else if (--held.Protections == 0)
            held.Context.Unprotected.Add(value);
    }

    public nint JSObjectCopyPropertyNames(nint ctx, nint obj) =>
        Add(Realm(ctx).Names(this[obj]).Select(name => Hold(ctx, name)).ToList());

    public int JSPropertyNameArrayGetCount(nint names) => Get<List<nint>>(names).Count;

    public nint JSPropertyNameArrayGetNameAtIndex(nint names, int index) => Get<List<nint>>(names)[index];

    public void JSPropertyNameArrayRelease(nint names)
    {
        Get<List<nint>>(names).ForEach(Free);
        _handles.Remove((ulong)names);
    }

    public bool JSValueIsArray(nint ctx, nint value) => this[value].IsArray();

    public bool JSValueIsBoolean(nint ctx, nint value) => this[value].IsBoolean();

    public bool JSValueIsNull(nint ctx, nint value) => this[value].IsNull();

    public bool JSValueIsNumber(nint ctx, nint value) => this[value].IsNumber();

    public bool JSValueIsObject(nint ctx, nint value) => this[value].IsObject();

    public bool JSValueIsString(nint ctx, nint value) => this[value].IsString();

    public bool JSValueIsUndefined(nint ctx, nint value) => this[value].IsUndefined();

    public bool JSValueIsEqual(nint ctx, nint a, nint b) => Realm(ctx).AreLooselyEqual(this[a], this[b]);

    public nint JSValueMakeUndefined(nint ctx) => Hold(ctx, Script.Undefined);

    public void setOnJsExceptionCallback(Action<string> callback) => _failed = callback;

    public void setFunctionCallback(nint context, string funcname, JSObjectCallAsFunctionCallback callback) =>
        Realm(context)
            .SetGlobal(
                funcname,
                Realm(context)
                    .Function(
                        funcname,
                        (function, self, arguments) =>
                        {
                            var callee = Hold(context, function);
                            var target = Hold(context, self);
                            var list = Add(arguments.Select(argument => Hold(context, argument)).ToList());
                            nint result = 0;
                            try
                            {
                                return this[result = callback(context, callee, target, arguments.Length, list)];
                            }
                            finally
                            {
                                foreach (var value in (ReadOnlySpan<nint>)[callee, target, result])
                                    Free(value);
                                _handles.Remove((ulong)list);
                            }
                        }
                    )
            );

    public bool executeScript(nint context, string source) => ReleaseUnprotected(context).Execute(source);

    public nint objectForKeyedSubscript(nint context, string name) => Hold(context, Realm(context).Global(name));

    public nint callFunction(nint context, string funcName, string? objectName, string funcArgs) =>
        Hold(context, ReleaseUnprotected(context).Call(funcName, objectName, funcArgs));

    public nint JSValueMakeFromJSONUTF8CString(nint ctx, string json) => Hold(ctx, Realm(ctx).Parse(json));

    public string JSValueJsonStringify(nint ctx, nint value) => Realm(ctx).Stringify(this[value]);

    public nint JSObjectPropertyByName(nint ctx, nint obj, string propertyName) =>
        Hold(ctx, ScriptRealm.Property(this[obj], propertyName));

    public nint JSObjectPropertyByIndex(nint ctx, nint obj, uint propertyIndex) =>
        Hold(ctx, ScriptRealm.Property(this[obj], propertyIndex));

    public bool JSValueHasProperty(nint ctx, nint value, string propertyName) =>
        ScriptRealm.Has(this[value], propertyName);

    public int JSArrayGetCount(nint ctx, nint array) => ScriptRealm.Length(this[array]);

    public nint JSArrayGetValueAtIndex(nint ctx, nint array, int index) =>
        Hold(ctx, ScriptRealm.Element(this[array], index));

    public nint JSValueRefCArrayGetValueAtIndex(nint carray, int index) => Get<List<nint>>(carray)[index];

    public bool valueAsBool(nint ctx, nint value) => TypeConverter.ToBoolean(this[value]);

    public double valueAsDouble(nint ctx, nint value) => TypeConverter.ToNumber(this[value]);

    public string valueAsString(nint ctx, nint value) => TypeConverter.ToString(this[value]);

    public nint valueAsObject(nint ctx, nint value) => this[value].IsObject() ? value : 0;

    public string JSStringGetUTF8CStringCopy(nint ctx, nint text) => valueAsString(ctx, text);

    nint Add(object item) => (nint)_handles.Add(item);

    T Get<T>(nint reference) => (T)_handles[(ulong)reference];

    ScriptRealm Realm(nint ctx) => Get<Context>(ctx).Realm;

    nint Hold(nint ctx, Script? script)
    {
        if (script is null)
            return 0;
        var context = Get<Context>(ctx);
        var value = Add(new Value(script, context));
        context.Values.Add(value);
        return value;
    }

    void Free(nint value)
    {
        if (_handles.Find((ulong)value) is not Value { Protections: 0 } held)
            return;
        _handles.Remove((ulong)value);
        held.Context.Values.Remove(value);
    }

    ScriptRealm ReleaseUnprotected(nint ctx)
    {
        var context = Get<Context>(ctx);
        foreach (var value in context.Unprotected)
            Free(value);
        context.Unprotected.Clear();
        return context.Realm;
    }
}
