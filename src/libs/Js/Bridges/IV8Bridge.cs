namespace JSBridge.V8;

public enum LogType
{
    Log,
    Warning,
    Error,
    Exception,
}

public enum StatsType
{
    HeapStatistics,
    HeapCodeStatistics,
    HeapSpaceStatistics,
}

/// <summary>Access to one script scope, whose values are identified by handles. The handle 0 stands for no value; any
/// other handle is valid until it is released or the scope is disposed. Texts are written into a buffer as UTF-8, and
/// their length is returned.</summary>
public interface IV8Bridge
{
    /// <summary>Creates a scope, which replaces the previous one.</summary>
    void InitializeIsolate();
    void DisposeIsolate();

    /// <summary>Sets the callback that receives console output and errors of scripts. Errors are reported while the
    /// method that ran the script is still running, so an exception thrown by the callback passes through that
    /// method.</summary>
    void SetLogCallback(Action<LogType, string> callback);

    /// <summary>Sets the callback for calls of the functions below. It receives the function's name, the number of
    /// arguments and the handle of the first argument, which it must release.</summary>
    void SetNativeCallback(Action<string, ulong, ulong> callback);
    bool SetManagedDelegateProperty(string name);

    bool ExecuteScript(string source);

    /// <param name="args">Arguments as a JSON array.</param>
    ulong CallFunction(string funcName, string? thisObject, string args);
    ulong GetValueByName(string name);
    ulong GetValueFromJson(string json);
    void DisposeJsValue(ulong valueIndex);

    ulong JSValueGetPropertyNames(ulong valueIndex);
    ulong JSValueGetArrayElement(ulong valueIndex, int elementIndex);
    int JSValueGetArrayLength(ulong valueIndex);
    bool JSValueEquals(ulong value1, ulong value2);
    ulong JSValueGetElement(ulong valueIndex, int propertyIndex);
    ulong JSValueGetProperty(ulong valueIndex, string propertyName);
    bool JSValueHasProperty(ulong valueIndex, string propertyName);
    bool JSValueAsBool(ulong valueIndex);
    double JSValueAsNumber(ulong valueIndex);
    int JSValueAsString(ulong valueIndex, Span<byte> buffer);
    int JSValueToJson(ulong valueIndex, Span<byte> buffer);
    bool JSValueIsArray(ulong value);
    bool JSValueIsBoolean(ulong value);
    bool JSValueIsNull(ulong value);
    bool JSValueIsNumber(ulong value);
    bool JSValueIsObject(ulong value);
    bool JSValueIsString(ulong value);
    bool JSValueIsUndefined(ulong value);
    int GetMemoryStats(Span<byte> buffer, StatsType type);
}
