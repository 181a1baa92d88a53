namespace JSBridge;

/// <summary>Handles a call from a script. The references to the function and to the object that it was called on are
/// valid until the callback returns. The callback releases the arguments, and the bridge releases the result.</summary>
public delegate nint JSObjectCallAsFunctionCallback(
    nint ctx,
    nint function,
    nint thisObject,
    int argumentCount,
    nint arguments
);

/// <summary>Access to any number of script scopes, whose values are identified by references; 0 stands for no value. A
/// value stays valid until it is unprotected more often than it was protected. A value that has just lost its last
/// protection stays valid until the next script is run.</summary>
public interface IJavaScriptCoreBridge
{
    nint JSContextGroupCreate();

    /// <summary>Releases a group and the scopes that are still in it.</summary>
    void JSContextGroupRelease(nint group);
    nint JSGlobalContextCreateInGroup(nint group);
    void JSGlobalContextRelease(nint ctx);
    void JSValueProtect(nint ctx, nint value);
    void JSValueUnprotect(nint ctx, nint value);

    nint JSObjectCopyPropertyNames(nint ctx, nint obj);
    int JSPropertyNameArrayGetCount(nint names);

    /// <summary>Returns a name, which stays valid as long as the list.</summary>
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

    /// <summary>Sets the callback that receives the errors thrown by scripts. It is called while the method that ran
    /// the script is still running, so an exception thrown by the callback passes through that method.</summary>
    void setOnJsExceptionCallback(Action<string> callback);
    void setFunctionCallback(nint context, string funcname, JSObjectCallAsFunctionCallback callback);
    bool executeScript(nint context, string source);
    nint objectForKeyedSubscript(nint context, string name);

    /// <param name="funcArgs">Arguments as a JSON array.</param>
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

    /// <summary>Returns the same reference, or 0 if the value is not an object.</summary>
    nint valueAsObject(nint ctx, nint value);
    string JSStringGetUTF8CStringCopy(nint ctx, nint text);
}
