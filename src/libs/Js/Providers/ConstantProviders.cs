/*
 * Reads global script values by name: Get gives the name and the converter to the executor, and
 * the derived classes only choose the converter.
 */
using Newtonsoft.Json.Linq;

namespace JsTools;

/// <summary>Reads global values of the scripts by name.</summary>
public class ConstantProvider<TResult>(IJsConverter<TResult> converter, BaseJsExecutor executor)
    : JsDataProvider<string, TResult>(converter, executor)
{
    /// <summary>
    /// Sealed, so derived classes can change the conversion but not the lookup.
    /// </summary>
    public sealed override TResult Get(string name) => Executor.GetValueByName(name, Converter);
}

public sealed class ListConstantProvider<T>(BaseJsExecutor executor, IJsConverter<T[]?> converter)
    : ConstantProvider<IReadOnlyList<T>?>(new ToReadOnlyCollectionConverter<T>(converter), executor);

public sealed class JsGlobalObj2KeyValueMapProvider(
    IJsConverter<Dictionary<object, object>> converter,
    BaseJsExecutor executor
) : ConstantProvider<Dictionary<object, object>>(converter, executor);

/// <summary>Reads global texts that contain a JSON object.</summary>
public sealed class JsonConstantProvider(BaseJsExecutor executor)
    : ConstantProvider<JObject>(new JsonConstantConverter(value => value.ToString()), executor);

/// <summary>
/// The text must hold a JSON object: {"a":1} is accepted, but [1] makes JObject.Parse throw.
/// </summary>
public sealed class JsonConstantConverter(Func<JSBridge.JsValue, string> jsonStringify)
    : JsConverter<JObject>(value => JObject.Parse(jsonStringify(value)));
