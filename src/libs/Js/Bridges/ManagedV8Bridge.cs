using System.Text.Unicode;
using Jint;
using Jint.Runtime;
using JSBridge.V8;
using Script = Jint.Native.JsValue;

namespace JSBridge.Managed;

public sealed class ManagedV8Bridge : IV8Bridge
{
    static readonly (string name, LogType type)[] Console =
    [
        ("log", LogType.Log),
        ("info", LogType.Log),
        ("warn", LogType.Warning),
        ("error", LogType.Error),
    ];

    readonly HandleTable<Script> _values = new();
    readonly PropertyNames _names = new();
    ScriptRealm? _realm;
    Action<LogType, string>? _log;
    Action<string, ulong, ulong>? _called;

    ScriptRealm Realm =>
        _realm
        ?? throw new InvalidOperationException("There is no scope of scripts: it was not initialised, or is disposed.");

    Script this[ulong handle] => handle == 0 ? Script.Undefined : _values[handle];

    public void InitializeIsolate()
    {
        DisposeIsolate();
        _realm = new ScriptRealm(message => _log?.Invoke(LogType.Exception, message));
        var console = _realm.NewObject();
        foreach (var (name, type) in Console)
            console.Set(
                name,
                _realm.Function(
                    name,
                    (_, _, arguments) =>
                    {
                        _log?.Invoke(type, string.Join(' ', arguments.Select(TypeConverter.ToString)));
                        return Script.Undefined;
                    }
                )
            );
        _realm.SetGlobal("console", console);
    }

    public void DisposeIsolate()
    {
        _realm?.Dispose();
        _realm = null;
        _values.Clear();
    }

    public void SetLogCallback(Action<LogType, string> callback) => _log = callback;

    public void SetNativeCallback(Action<string, ulong, ulong> callback) => _called = callback;

    public bool SetManagedDelegateProperty(string name)
    {
        Realm.SetGlobal(
            name,
            Realm.Function(
                name,
                (_, _, arguments) =>
                {
                    _called?.Invoke(name, (ulong)arguments.Length, _values.Add(arguments.FirstOrDefault()));
                    return Script.Undefined;
                }
            )
        );
        return true;
    }

    public bool ExecuteScript(string source) => Realm.Execute(source);

    public ulong CallFunction(string funcName, string? thisObject, string args) =>
        _values.Add(Realm.Call(funcName, thisObject, args));

    public ulong GetValueByName(string name) => _values.Add(Realm.Global(name));

    public ulong GetValueFromJson(string json) => _values.Add(Realm.Parse(json));

    public void DisposeJsValue(ulong valueIndex) => _values.Remove(valueIndex);

    public ulong JSValueGetPropertyNames(ulong valueIndex) => _values.Add(Realm.Names(this[valueIndex]));

    public ulong JSValueGetArrayElement(ulong valueIndex, int elementIndex) =>
        JSValueGetElement(valueIndex, elementIndex);

    public int JSValueGetArrayLength(ulong valueIndex) => ScriptRealm.Length(this[valueIndex]);

    public bool JSValueEquals(ulong value1, ulong value2) => this[value1].Equals(this[value2]);

    public ulong JSValueGetElement(ulong valueIndex, int propertyIndex) =>
        _values.Add(ScriptRealm.Element(this[valueIndex], propertyIndex));

    public ulong JSValueGetProperty(ulong valueIndex, string propertyName) =>
        _values.Add(ScriptRealm.Property(this[valueIndex], _names[propertyName]));

    public bool JSValueHasProperty(ulong valueIndex, string propertyName) =>
        ScriptRealm.Has(this[valueIndex], propertyName);

    public bool JSValueAsBool(ulong valueIndex) => TypeConverter.ToBoolean(this[valueIndex]);

    public double JSValueAsNumber(ulong valueIndex) => TypeConverter.ToNumber(this[valueIndex]);

    public int JSValueAsString(ulong valueIndex, Span<byte> buffer) =>
        Write(TypeConverter.ToString(this[valueIndex]), buffer);

    public int JSValueToJson(ulong valueIndex, Span<byte> buffer) => Write(Realm.Stringify(this[valueIndex]), buffer);

    public bool JSValueIsArray(ulong value) => this[value].IsArray();

    public bool JSValueIsBoolean(ulong value) => this[value].IsBoolean();

    public bool JSValueIsNull(ulong value) => this[value].IsNull();

    public bool JSValueIsNumber(ulong value) => this[value].IsNumber();

    public bool JSValueIsObject(ulong value) => this[value].IsObject();

    public bool JSValueIsString(ulong value) => this[value].IsString();

    public bool JSValueIsUndefined(ulong value) => this[value].IsUndefined();

    /// <summary>Writes memory statistics. Scripts use the program's own heap, so the text is the same for all
    /// types.</summary>
    public int GetMemoryStats(Span<byte> buffer, StatsType type) =>
        Write($"handles: {_values.Count}, heap: {GC.GetTotalMemory(false)}", buffer);

    /// <summary>Writes a text into a buffer. A text that is too long is cut between two letters, and an error is
    /// logged.</summary>
    int Write(string text, Span<byte> buffer)
    {
        Utf8.FromUtf16(text, buffer, out var read, out var written);
        if (read < text.Length)
            _log?.Invoke(
                LogType.Error,
                $"A text of {text.Length} characters was cut to the {buffer.Length} bytes of its buffer."
            );
        return written;
    }
}
