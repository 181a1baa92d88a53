namespace JsTools;

/// <summary>When two calls are the same call. Hashes hold within one run only.</summary>
public static class JsCacheUtils
{
    /// <summary>Of an array only so many elements are hashed, from its end; all are compared.</summary>
    public const int LastArgsCountForHashing = 8;

    public static int CalculateFunctionHash(object?[] argsArray, string? thisObject, string functionName)
    {
        var hash = HashCode.Combine(thisObject, functionName, argsArray.Length);
        foreach (var arg in argsArray)
            hash = CalculateArgHash(hash, arg);
        return hash;
    }

    public static int CalculateArgHash(int baseNumber, object? arg)
    {
        if (arg is not Array array)
            return HashCode.Combine(baseNumber, arg);
        var hash = HashCode.Combine(baseNumber, array.Length);
        for (var i = Math.Max(0, array.Length - LastArgsCountForHashing); i < array.Length; i++)
            hash = HashCode.Combine(hash, array.GetValue(i));
        return hash;
    }

    public static bool CompareArgs(object? a, object? b) =>
        a is Array first && b is Array second
            ? first.Cast<object?>().SequenceEqual(second.Cast<object?>())
            : Equals(a, b);
}
