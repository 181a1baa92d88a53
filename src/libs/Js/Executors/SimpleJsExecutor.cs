/*
 * Passes each call straight to CallEngine, so a repeated call with equal arguments runs the script
 * function again.
 */
namespace JsTools;

/// <summary>Calls the engine every time, without a cache.</summary>
public sealed class SimpleJsExecutor : BaseJsExecutor
{
    /// <summary>
    /// Leaves the executor without an engine. CreateFromThis needs this constructor and calls
    /// SetEngine right after it.
    /// </summary>
    public SimpleJsExecutor() { }

    public SimpleJsExecutor(
        EngineTag engineTag,
        IJsEngineFactory engineFactory,
        int jsValuePoolSize,
        int jsListPoolSize,
        int jsDictionaryPoolSize
    )
        : base(engineTag, engineFactory, jsValuePoolSize, jsListPoolSize, jsDictionaryPoolSize) { }

    protected override T CallFunction<T>(
        string functionName,
        IJsConverter<T> converter,
        string? thisObject,
        object?[]? args,
        bool dispose
    ) => CallEngine(functionName, converter, thisObject, args, dispose);
}
