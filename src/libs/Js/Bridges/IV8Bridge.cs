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

/// <summary>One scope of scripts, whose values are known by handles. 0 is no value; any other handle holds until it is
/// given back or the scope ends. Texts are written into a buffer as UTF-8, and their length is returned.</summary>
public interface IV8Bridge
{
    /// <summary>Takes the place of the scope before.</summary>
    void InitializeIsolate();
    void DisposeIsolate();

    /// <summary>Gets what scripts write to the console, and what they throw while the entry that ran them is still
    /// running: it may throw through that.</summary>
    void SetLogCallback(Action<LogType, string> callback);

    /// <summary>Gets the calls of the functions below: their name, the number of arguments, and the first of them,
    /// which it gives back.</summary>
    void SetNativeCallback(Action<string, ulong, ulong> callback);
    bool SetManagedDelegateProperty(string name);

    bool ExecuteScript(string source);

    /// <param name="args">A JSON array.</param>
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
