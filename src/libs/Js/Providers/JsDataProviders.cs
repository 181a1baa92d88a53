/*
 * Reads script constants and function results through the plain IProvider interfaces. Each
 * provider keeps a converter and an executor and forwards Get to the executor, which calls the
 * engine, converts the value and releases it.
 */
using Newtonsoft.Json.Linq;
using Quorl;

namespace JsTools;

/// <summary>Global values of the scripts, by name.</summary>
public class ConstantProvider<TResult>(IJsConverter<TResult> converter, BaseJsExecutor executor)
    : IProvider<string, TResult>
{
    /// <summary>
    /// The value is read from the engine on each call, even with a CachedJsExecutor, which caches
    /// function calls only.
    /// </summary>
    public TResult Get(string name) => executor.GetValueByName(name, converter);
}

/// <summary>Results of global functions.</summary>
public class FunctionProvider<TRes>(IJsConverter<TRes> converter, BaseJsExecutor executor)
    : IProvider<string, object?[], TRes>
{
    /// <summary>
    /// Whether the script runs again for equal arguments depends on the kind of executor.
    /// </summary>
    public TRes Get(string fun, object?[] parameters) => executor.CallFunction(fun, converter, parameters);
}

/// <summary>Results of the functions of global objects.</summary>
public class ObjFunctionProvider<TRes>(IJsConverter<TRes> converter, BaseJsExecutor executor)
    : IProvider<string, string, object?[], TRes>
{
    public TRes Get(string fun, string thisObj, object?[] parameters) =>
        executor.CallFunction(fun, converter, thisObj, parameters);
}

/// <summary>
/// The converter still builds an array, and the wrapper exposes it as a read-only list.
/// </summary>
public sealed class ListConstantProvider<T>(BaseJsExecutor executor, IJsConverter<T[]?> converter)
    : ConstantProvider<IReadOnlyList<T>?>(new ToReadOnlyCollectionConverter<T>(converter), executor);

/// <summary>
/// JsEnumsCompliancer reads enumerations through this class and keeps the dictionaries itself.
/// </summary>
public sealed class JsGlobalObj2KeyValueMapProvider(
    IJsConverter<Dictionary<object, object>> converter,
    BaseJsExecutor executor
) : ConstantProvider<Dictionary<object, object>>(converter, executor);

/// <summary>Global texts that hold a JSON object.</summary>
public sealed class JsonConstantProvider(BaseJsExecutor executor)
    : ConstantProvider<JObject>(new JsonConstantConverter(value => value.ToString()), executor);

/// <summary>
/// An exception from JObject.Parse, for example on an empty text, passes through the executor's
/// conversion step, which adds the constant's name.
/// </summary>
public sealed class JsonConstantConverter(Func<JSBridge.JsValue, string> jsonStringify)
    : JsConverter<JObject>(value => JObject.Parse(jsonStringify(value)));
