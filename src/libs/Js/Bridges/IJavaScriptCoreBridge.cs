namespace JSBridge;

/// <summary>A call from a script. The function and what it was called on hold until it returns; the arguments are the
/// callback's, and its result is the bridge's.</summary>
public delegate nint JSObjectCallAsFunctionCallback(
    nint ctx,
    nint function,
    nint thisObject,
    int argumentCount,
    nint arguments
);

/// <summary>Any number of scopes of scripts, whose values are known by references; 0 is none. A value holds until it is
/// unprotected more often than it was protected; one whose protection has just ended holds until the next script is
/// run.</summary>
public interface IJavaScriptCoreBridge
{
    nint JSContextGroupCreate();

    /// <summary>With the scopes that are still in it.</summary>
    void JSContextGroupRelease(nint group);
    nint JSGlobalContextCreateInGroup(nint group);
    void JSGlobalContextRelease(nint ctx);
    void JSValueProtect(nint ctx, nint value);
    void JSValueUnprotect(nint ctx, nint value);

    nint JSObjectCopyPropertyNames(nint ctx, nint obj);
    int JSPropertyNameArrayGetCount(nint names);

    /// <summary>Holds as long as the list does.</summary>
    nint JSPropertyNameArrayGetNameAtIndex(nint names, int index);
    void JSPropertyNameArrayRelease(nint names);

    bool JSValueIsArray(nint ctx, nint value);
    bool JSValueIsBoolean(nint ctx, nint value);
    bool JSValueIsNull(nint ctx, nint value);
    bool JSValueIsNumber(nint ctx, nint value);
    bool JSValueIsObject(nint ctx, nint value);
    bool JSValueIsString(nint ctx, nint value);
    bool JSValueIsUndefined(nint ctx, nint value);
    bool JSValueIsEqual(nint ctx, nint a, nint b);
    nint JSValueMakeUndefined(nint ctx);

    /// <summary>Gets what scripts throw while the entry that ran them is still running: it may throw through
    /// that.</summary>
    void setOnJsExceptionCallback(Action<string> callback);
    void setFunctionCallback(nint context, string funcname, JSObjectCallAsFunctionCallback callback);
    bool executeScript(nint context, string source);
    nint objectForKeyedSubscript(nint context, string name);

    /// <param name="funcArgs">A JSON array.</param>
    nint callFunction(nint context, string funcName, string? objectName, string funcArgs);
    nint JSValueMakeFromJSONUTF8CString(nint ctx, string json);
    string JSValueJsonStringify(nint ctx, nint value);
    nint JSObjectPropertyByName(nint ctx, nint obj, string propertyName);
    nint JSObjectPropertyByIndex(nint ctx, nint obj, uint propertyIndex);
    bool JSValueHasProperty(nint ctx, nint value, string propertyName);
    int JSArrayGetCount(nint ctx, nint array);
    nint JSArrayGetValueAtIndex(nint ctx, nint array, int index);
    nint JSValueRefCArrayGetValueAtIndex(nint carray, int index);
    bool valueAsBool(nint ctx, nint value);
    double valueAsDouble(nint ctx, nint value);
    string valueAsString(nint ctx, nint value);

    /// <summary>The same reference, or 0 for what is no object.</summary>
    nint valueAsObject(nint ctx, nint value);
    string JSStringGetUTF8CStringCopy(nint ctx, nint text);
}
