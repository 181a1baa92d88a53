namespace JsTools;

/// <param name="stateArguments">Indices of the arguments that contain state.</param>
public sealed record FunctionCachingPolicy(int[] stateArguments)
{
    public bool hasStateArguments => stateArguments.Length > 0;
}

/// <param name="ignoreFunctionsArr">Functions whose results are never cached.</param>
/// <param name="stateArguments">Argument types that contain state. When such an argument changes, the earlier results
/// of the function are no longer needed.</param>
public abstract class BaseJsCachingPolicy(IEnumerable<string>? ignoreFunctionsArr, IEnumerable<Type>? stateArguments)
{
    static readonly FunctionCachingPolicy Stateless = new([]);

    readonly HashSet<string> _ignoreCacheFunctions = [.. ignoreFunctionsArr ?? []];
    readonly HashSet<Type> _stateArguments = [.. stateArguments ?? []];
    readonly Dictionary<string, FunctionCachingPolicy> _functionCachingPolicies = [];

    public abstract bool isCachingEnabled { get; }

    /// <summary>Age from which a result may be removed; 0 to keep results.</summary>
    public abstract float cleanThresholdMs { get; }

    public virtual bool IsNeedCacheFunction(string functionName, object?[]? args) =>
        args != null && !_ignoreCacheFunctions.Contains(functionName);

    /// <summary>Returns the policy of a function, which is determined by its first call.</summary>
    public FunctionCachingPolicy GetFunctionCachingPolicy(string functionName, object?[] args)
    {
        if (!_functionCachingPolicies.TryGetValue(functionName, out var policy))
            _functionCachingPolicies[functionName] = policy = CreateFunctionCachingPolicy(args);
        return policy;
    }

    public FunctionCachingPolicy CreateFunctionCachingPolicy(object?[] args)
    {
        int[] indices =
        [
            .. Enumerable
                .Range(0, args.Length)
                .Where(i => args[i] is { } arg && _stateArguments.Contains(arg.GetType())),
        ];
        return indices.Length == 0 ? Stateless : new(indices);
    }
}

public sealed class JsDefaultCachingPolicy(
    IEnumerable<string>? ignoreFunctionsArr,
    IEnumerable<Type>? stateArguments = null
) : BaseJsCachingPolicy(ignoreFunctionsArr, stateArguments)
{
    public override bool isCachingEnabled => true;
    public override float cleanThresholdMs => 30_000;
}
