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

    public static int CalculateArgHash(int baseNumber, object? arg) =>
        arg is Array array ? CalculateArrayHash_Internal(baseNumber, array) : CalculateSimpleArgHash(baseNumber, arg);

    public static int CalculateSimpleArgHash(int baseNumber, object? arg) => HashCode.Combine(baseNumber, arg);

    public static int CalculateArrayHash(Array? array) => CalculateArrayHash_Internal(13, array);

    public static int CalculateArrayHash_Internal(int baseNumber, Array? array)
    {
        var length = array?.Length ?? 0;
        var hash = HashCode.Combine(baseNumber, length);
        for (var i = Math.Max(0, length - LastArgsCountForHashing); i < length; i++)
            hash = HashCode.Combine(hash, array!.GetValue(i));
        return hash;
    }

    /// <summary>Of a whole list of arguments.</summary>
    public static int CalculateArrayArgHash(int baseNumber, object?[]? args) =>
        (args ?? []).Aggregate(HashCode.Combine(baseNumber, args?.Length ?? 0), CalculateArgHash);

    public static string CombineObjectAndFunction(string? thisObject, string functionName) =>
        string.IsNullOrEmpty(thisObject) ? functionName : $"{thisObject}.{functionName}";

    public static bool CompareArgs(object? a, object? b) =>
        a is Array first && b is Array second
            ? first.Cast<object?>().SequenceEqual(second.Cast<object?>())
            : Equals(a, b);
}
