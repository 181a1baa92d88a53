namespace JsTools;

/// <param name="stateArguments">The places of the arguments that carry state.</param>
public sealed record FunctionCachingPolicy(int[] stateArguments)
{
    public bool hasStateArguments => stateArguments.Length > 0;
}

/// <param name="ignoreFunctionsArr">Never remembered.</param>
/// <param name="stateArguments">Types of argument whose change makes the earlier results of a function
/// worthless.</param>
public abstract class BaseJsCachingPolicy(IEnumerable<string>? ignoreFunctionsArr, IEnumerable<Type>? stateArguments)
{
    static readonly FunctionCachingPolicy Stateless = new([]);

    readonly HashSet<string> _ignoreCacheFunctions = [.. ignoreFunctionsArr ?? []];
    readonly HashSet<Type> _stateArguments = [.. stateArguments ?? []];
    readonly Dictionary<string, FunctionCachingPolicy> _functionCachingPolicies = [];

    public abstract bool isCachingEnabled { get; }

    /// <summary>From this age on a result may be dropped; 0 for never.</summary>
    public abstract float cleanThresholdMs { get; }

    public virtual bool IsNeedCacheFunction(string functionName, object?[]? args) =>
        args != null && !_ignoreCacheFunctions.Contains(functionName);

    /// <summary>Settled by the function's first call.</summary>
    public FunctionCachingPolicy GetFunctionCachingPolicy(string functionName, object?[] args)
    {
        if (!_functionCachingPolicies.TryGetValue(functionName, out var policy))
            _functionCachingPolicies[functionName] = policy = CreateFunctionCachingPolicy(args);
        return policy;
    }

    public FunctionCachingPolicy CreateFunctionCachingPolicy(object?[] args)
    {
        int[] places =
        [
            .. Enumerable
                .Range(0, args.Length)
                .Where(i => args[i] is { } arg && _stateArguments.Contains(arg.GetType())),
        ];
        return places.Length == 0 ? Stateless : new(places);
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
