namespace JsTools;

/// <summary>Compares and hashes calls to find equal ones. The hashes are valid within one run of the program
/// only.</summary>
public static class JsCacheUtils
{
    /// <summary>Number of array elements, counted from the end, that are included in the hash. Comparisons include all
    /// elements.</summary>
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

    /// <summary>Returns the hash of a whole list of arguments.</summary>
    public static int CalculateArrayArgHash(int baseNumber, object?[]? args) =>
        (args ?? []).Aggregate(HashCode.Combine(baseNumber, args?.Length ?? 0), CalculateArgHash);

    public static string CombineObjectAndFunction(string? thisObject, string functionName) =>
        string.IsNullOrEmpty(thisObject) ? functionName : $"{thisObject}.{functionName}";

    public static bool CompareArgs(object? a, object? b) =>
        a is Array first && b is Array second
            ? first.Cast<object?>().SequenceEqual(second.Cast<object?>())
            : Equals(a, b);
}
