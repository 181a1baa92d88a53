using System.Runtime.InteropServices;
using Engine.Hosting;

namespace JsTools;

public interface IJsCache
{
    BaseJsCachingPolicy policy { get; }

    string GetDebugData();
    void AddFunctionResultToCache<T>(string functionName, T rawValue, int hash, object?[] args);

    /// <returns>The oldest result of type <typeparamref name="T"/> for equal arguments.</returns>
    T? GetResult<T>(
        string functionName,
        string? thisObject,
        FunctionCachingPolicy cachingPolicy,
        object?[] args,
        out JsCacheResultData resultData
    );
    void CleanCacheForFunction(string functionName);
}

/// <summary>Calls an action when all cached results must be removed.</summary>
public interface IJsCacheClearanceActionHolder : IDisposable
{
    void SetJsCacheClearAction(Action action);
}

/// <param name="stateArgumentChanged">Whether the cached results of the function belong to a state that is no longer
/// current.</param>
public record struct JsCacheResultData(bool success, int hash, bool stateArgumentChanged);

/// <summary>Caches converted results by function and arguments. Old results are removed when memory is low, and every
/// few minutes when new results are added, because calls with the time or the player's progress as arguments are never
/// repeated.</summary>
public sealed class JsCache : IJsCache, IDisposable
{
    const int SweepEveryMs = 5 * 60_000;

    readonly Dictionary<string, Dictionary<int, List<JsCachedResult>>> _cachedResults = [];
    readonly IJsCacheClearanceActionHolder? _clearActionHolder;
    readonly AppState? _app;
    readonly TimeProvider _clock;
    long _lastSweep;

    public JsCache(
        BaseJsCachingPolicy policy,
        IJsCacheClearanceActionHolder? clearActionHolder,
        TimeProvider? clock = null
    )
    {
        this.policy = policy;
        _clock = clock ?? TimeProvider.System;
        _lastSweep = Now;
        _clearActionHolder = clearActionHolder;
        _clearActionHolder?.SetJsCacheClearAction(CleanAllCache);
        _app = RemovesOldResults ? GameHost.Current?.App : null;
        _app?.LowMemory += CleanOldCache;
    }

    public BaseJsCachingPolicy policy { get; }

    bool RemovesOldResults => policy.cleanThresholdMs > 0;
    long Now => _clock.GetUtcNow().ToUnixTimeMilliseconds();

    public T? GetResult<T>(
        string functionName,
        string? thisObject,
        FunctionCachingPolicy cachingPolicy,
        object?[] args,
        out JsCacheResultData resultData
    )
    {
        resultData = default;
        if (!policy.isCachingEnabled)
            return default;
        resultData.hash = JsCacheUtils.CalculateFunctionHash(args, thisObject, functionName);
        if (_cachedResults.GetValueOrDefault(functionName)?.GetValueOrDefault(resultData.hash) is not { } bucket)
            return default;
        foreach (var entry in bucket)
        {
            if (!entry.ArgsEqual(args))
                resultData.stateArgumentChanged |= entry.DiffersInState(args, cachingPolicy);
            else if (entry.Value is T value)
            {
                resultData.success = true;
                return value;
            }
        }
        return default;
    }

    public void AddFunctionResultToCache<T>(string functionName, T rawValue, int hash, object?[] args)
    {
        if (RemovesOldResults && Now - _lastSweep >= SweepEveryMs)
            CleanOldCache();
        var buckets = CollectionsMarshal.GetValueRefOrAddDefault(_cachedResults, functionName, out _) ??= [];
        var bucket = CollectionsMarshal.GetValueRefOrAddDefault(buckets, hash, out _) ??= [];
        bucket.Add(new(rawValue, Now, args));
    }

    public void CleanCacheForFunction(string functionName) => _cachedResults.GetValueOrDefault(functionName)?.Clear();

    public void CleanAllCache()
    {
        Log.Info($"Clearing cache. Entries: {_cachedResults.Count}");
        _cachedResults.Clear();
    }

    public void CleanOldCache()
    {
        _lastSweep = Now;
        var oldestKept = _lastSweep - (long)policy.cleanThresholdMs;
        foreach (var buckets in _cachedResults.Values)
        foreach (var (hash, bucket) in buckets)
        {
            bucket.RemoveAll(entry => entry.Time < oldestKept);
            if (bucket.Count == 0)
                buckets.Remove(hash);
        }
    }

    public string GetDebugData()
    {
        var buckets = _cachedResults.Values.SelectMany(function => function.Values).ToList();
        return $"JSCacheObjectsCount: {_cachedResults.Count}; JSCacheArgsObjectsCount: {buckets.Sum(bucket => bucket.Count)}; \n"
            + "Top 5 objects by counting:\n"
            + (buckets.Count == 0 ? "" : $"Type: List<{nameof(JsCachedResult)}>; Count: {buckets.Count}\n");
    }

    public void Dispose()
    {
        _clearActionHolder?.Dispose();
        _app?.LowMemory -= CleanOldCache;
        _cachedResults.Clear();
    }

    readonly record struct JsCachedResult(object? Value, long Time, object?[] ArgsCache)
    {
        public bool ArgsEqual(object?[] args)
        {
            if (args.Length != ArgsCache.Length)
                return false;
            for (var i = 0; i < args.Length; i++)
                if (!JsCacheUtils.CompareArgs(ArgsCache[i], args[i]))
                    return false;
            return true;
        }

        public bool DiffersInState(object?[] args, FunctionCachingPolicy policy)
        {
            foreach (var index in policy.stateArguments)
                if (!JsCacheUtils.CompareArgs(ArgsCache.ElementAtOrDefault(index), args.ElementAtOrDefault(index)))
                    return true;
            return false;
        }
    }
}
