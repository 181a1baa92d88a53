/*
 * Puts a result cache in front of the engine. CallFunction lets the cache's policy decide whether
 * a call may be cached, then looks it up by function, object and arguments, and runs CallEngine
 * only on a miss. A hit therefore skips the conversion and the callback set with
 * SetCallbackAction.
 */
namespace JsTools;

/// <summary>Caches the results of calls. A repeated call returns the same object again, so results and arguments must
/// not be modified.</summary>
public sealed class CachedJsExecutor : BaseJsExecutor
{
    readonly IJsCache? _jsCache;

    public CachedJsExecutor() { }

    public CachedJsExecutor(
        EngineTag engineTag,
        IJsCache? jsCache,
        IJsEngineFactory engineFactory,
        int jsValuePoolSize,
        int jsListPoolSize,
        int jsDictionaryPoolSize
    )
        : base(engineTag, engineFactory, jsValuePoolSize, jsListPoolSize, jsDictionaryPoolSize) => _jsCache = jsCache;

    public string GetDebugData() => _jsCache?.GetDebugData() ?? "";

    protected override T CallFunction<T>(
        string functionName,
        IJsConverter<T> converter,
        string? thisObject,
        object?[]? args,
        bool dispose
    )
    {
        // A cache with a policy and a live engine are required even for calls that would not be
        // cached.
        if (_jsCache?.policy is not { } policy || Engine == null)
            throw new InvalidOperationException(
                $"Something went wrong in js execution: [{_jsCache}]; [{_jsCache?.policy}]; [{Engine}]"
            );
        if (args == null || !policy.isCachingEnabled || !policy.IsNeedCacheFunction(functionName, args))
            return CallEngine(functionName, converter, thisObject, args, dispose);

        var functionPolicy = policy.GetFunctionCachingPolicy(functionName, args);
        var cached = _jsCache.GetResult<T>(functionName, thisObject, functionPolicy, args, out var lookup);
        // The function's old entries are removed before the new result is added below.
        if (lookup.stateArgumentChanged)
            _jsCache.CleanCacheForFunction(functionName);
        if (lookup.success)
            return cached!;

        var result = CallEngine(functionName, converter, thisObject, args, dispose);
        // A null result is not stored, so the next equal call runs the script again. A result of 0
        // or false is stored.
        if (result != null)
            _jsCache.AddFunctionResultToCache(functionName, result, lookup.hash, args);
        return result;
    }
}
