using Jint;
using Jint.Native;
using Jint.Native.Json;
using Jint.Native.Object;
using Jint.Runtime;
using Jint.Runtime.Interop;
using Script = Jint.Native.JsValue;

namespace JSBridge.Managed;

/// <summary>One global scope of scripts, as both bridges need it. Scripts reach nothing of the program but the
/// functions that they are given.</summary>
/// <param name="failed">Told what a script threw, before the operation returns null. May throw itself.</param>
sealed class ScriptRealm(Action<string> failed) : IDisposable
{
    /// <summary>A script that never stops calling itself fails; it doesn't take the program with it.</summary>
    const int DeepestRecursion = 256;

    /// <summary>Nor does one that loops for ever. The count ends a plain loop soon; the time ends one whose steps are
    /// slow.</summary>
    const int MaxStatements = 5_000_000;
    static readonly TimeSpan TimeLimit = TimeSpan.FromSeconds(10);

    readonly Jint.Engine _engine = new(options =>
        options.LimitRecursion(DeepestRecursion).MaxStatements(MaxStatements).TimeoutInterval(TimeLimit)
    );
    Script? _looseEquality;
    int _depth;

    public bool Execute(string source) => Try(() => _engine.Evaluate(source)) != null;

    public Script Global(string name) => _engine.GetValue(name);

    public Script? Parse(string json) => Try(() => new JsonParser(_engine).Parse(json));

    public string Stringify(Script value) => Try(() => new JsonSerializer(_engine).Serialize(value))?.ToString() ?? "";

    /// <param name="holder">The global object whose function it is; null for a global function.</param>
    public Script? Call(string function, string? holder, string arguments) =>
        Try(() =>
        {
            var self = holder == null ? Script.Undefined : Global(holder);
            var callee = holder == null ? Global(function) : Property(self, function);
            if (callee is not Jint.Native.Function.Function)
                throw new JavaScriptException($"{function} is not a function");
            return _engine.Call(callee, self, [.. new JsonParser(_engine).Parse(arguments).AsArray()]);
        });

    /// <param name="body">Gets the function itself, what it was called on, and its arguments.</param>
    public Script Function(string name, Func<Script, Script, Script[], Script> body)
    {
        Script function = null!;
        return function = new ClrFunction(_engine, name, (self, arguments) => body(function, self, arguments));
    }

    public ObjectInstance NewObject() => new JsObject(_engine);

    public void SetGlobal(string name, Script value) => _engine.SetValue(name, value);

    /// <summary>Undefined where there is no such property, or no object.</summary>
    public static Script Property(Script value, Script key) =>
        value is ObjectInstance owner ? owner.Get(key) : Script.Undefined;

    public static bool Has(Script value, string name) => value is ObjectInstance owner && owner.HasProperty(name);

    public static int Length(Script value) => value is JsArray array ? (int)array.Length : 0;

    /// <summary>Its own that can be listed: whole numbers first, upwards, then the others as they came.</summary>
    public JsArray Names(Script value) =>
        new(
            _engine,
            value is not ObjectInstance owner
                ? []
                :
                [
                    .. owner
                        .GetOwnPropertyKeys(Types.String)
                        .Where(key => owner.GetOwnProperty(key).Enumerable)
                        .Select(key => new JsString(key.ToString())),
                ]
        );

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
