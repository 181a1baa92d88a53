using Jint;
using Jint.Native;
using Jint.Native.Json;
using Jint.Native.Object;
using Jint.Runtime;
using Jint.Runtime.Interop;
using Script = Jint.Native.JsValue;

namespace JSBridge.Managed;

/// <summary>One global scope of scripts, used by both bridges. Scripts can access nothing of the program except the
/// functions that they are given.</summary>
/// <param name="failed">Called with the error of a script before the operation returns null. It may throw an exception
/// itself.</param>
sealed class ScriptRealm(Action<string> failed) : IDisposable
{
    /// <summary>Limit of the recursion depth. A script with endless recursion fails at this depth instead of crashing
    /// the program.</summary>
    const int MaxRecursionDepth = 256;

    /// <summary>Limits for scripts with endless loops. The number of statements ends a simple loop quickly, and the
    /// time ends a loop with slow steps.</summary>
    const int MaxStatements = 5_000_000;
    static readonly TimeSpan TimeLimit = TimeSpan.FromSeconds(60);

    readonly Jint.Engine _engine = new(options =>
        options.LimitRecursion(MaxRecursionDepth).MaxStatements(MaxStatements).TimeoutInterval(TimeLimit)
    );
    Script? _looseEquality;
    int _depth;

    public bool Execute(string source) => Try(() => _engine.Evaluate(source)) != null;

    public Script Global(string name) => _engine.GetValue(name);

    public Script? Parse(string json) => Try(() => new JsonParser(_engine).Parse(json));

    public string Stringify(Script value) => Try(() => new JsonSerializer(_engine).Serialize(value))?.ToString() ?? "";

    /// <param name="holder">Global object that has the function, or null for a global function.</param>
    public Script? Call(string function, string? holder, string arguments) =>
        Try(() =>
        {
            var self = holder == null ? Script.Undefined : Global(holder);
            var callee = holder == null ? Global(function) : Property(self, function);
            if (callee is not Jint.Native.Function.Function)
                throw new JavaScriptException($"{function} is not a function");
            return _engine.Call(callee, self, [.. new JsonParser(_engine).Parse(arguments).AsArray()]);
        });

    /// <param name="body">Called with the function itself, the object it was called on, and the arguments.</param>
    public Script Function(string name, Func<Script, Script, Script[], Script> body)
    {
        Script function = null!;
        return function = new ClrFunction(_engine, name, (self, arguments) => body(function, self, arguments));
    }

    public ObjectInstance NewObject() => new JsObject(_engine);

    public void SetGlobal(string name, Script value) => _engine.SetValue(name, value);

    /// <summary>Returns a property, or undefined if the value is not an object or has no such property.</summary>
    public static Script Property(Script value, Script key) =>
        value is ObjectInstance owner ? owner.Get(key) : Script.Undefined;

    /// <summary>Returns an element of an array, or the property of that name of any other object.</summary>
    public static Script Element(Script value, int index) =>
        value is JsArray array && (uint)index < array.Length ? array[(uint)index] : Property(value, index);

    public static bool Has(Script value, string name) => value is ObjectInstance owner && owner.HasProperty(name);

    public static int Length(Script value) => value is JsArray array ? (int)array.Length : 0;

    /// <summary>Returns the names of the object's own enumerable properties: whole numbers in ascending order, then the
    /// other names in the order in which they were added.</summary>
    public JsArray Names(Script value)
    {
        if (value is not ObjectInstance owner)
            return new JsArray(_engine, []);
        var names = owner.GetOwnPropertyKeys(Types.String);
        for (var i = names.Count - 1; i >= 0; i--)
            if (!owner.GetOwnProperty(names[i]).Enumerable)
                names.RemoveAt(i);
        return new JsArray(_engine, names.ToArray());
    }

    public bool AreLooselyEqual(Script a, Script b) =>
        _engine.Call(_looseEquality ??= _engine.Evaluate("(a, b) => a == b"), a, b).AsBoolean();

    public void Dispose() => _engine.Dispose();

    Script? Try(Func<Script> run)
    {
        string message;
        if (_depth++ == 0)
            _engine.Constraints.Reset();
        try
        {
            return run();
        }
        catch (JavaScriptException error)
        {
            message = $"{error.Error}\n{error.JavaScriptStackTrace}".TrimEnd();
        }
        catch (Exception error) when (error is StatementsCountOverflowException or TimeoutException)
        {
            message = "The script did not end, and was stopped.";
        }
        catch (JintException error)
        {
            message = error.Message;
        }
        finally
        {
            _depth--;
        }
        failed(message);
        return null;
    }
}
