/*
 * Reads lists of script names: a converter copies a script array into strings, and two providers
 * pass it to their base classes, the second one calling a script function.
 */
using JSBridge;

namespace JsTools;

/// <summary>Converts an array of script names.</summary>
public sealed class ScriptsJsConverter : IJsConverter<List<string>>
{
    public List<string> Convert(JsValue value)
    {
        // The view owns the value, so both are released even if an element throws.
        using var list = value.AsArray();
        return
        [
            .. list.Select(name =>
                name.IsMagic
                    ? throw new JsMagicException("Magic was happened during fetching js-scripts")
                    : name.AsString()
            ),
        ];
    }
}

public sealed class JsObject2ScriptsProvider(IJsConverter<List<string>> converter, BaseJsExecutor executor)
    : ConstantProvider<List<string>>(converter, executor);

public sealed class JsFunction2ScriptsProvider(IJsConverter<List<string>> converter, BaseJsExecutor executor)
    : JsDataProvider<string, int, bool, bool, List<string>>(converter, executor)
{
    /// <summary>
    /// The name in func isn't passed on; the script function receives chapter, debug and server in
    /// this order.
    /// </summary>
    public override List<string> Get(string func, int chapter, bool debug, bool server) =>
        Executor.CallFunction(func, Converter, [chapter, debug, server]);
}
