namespace JsTools;

/// <summary>Converts values of a script enumeration to a game enumeration whose members have the same names. A member
/// that is missing in the game becomes 0; a member that is missing in the scripts causes an error.</summary>
public sealed class JsEnumsCompliancer(BaseJsExecutor executor)
{
    readonly JsGlobalObj2KeyValueMapProvider _enumProvider = new(new KeyValueMapConverter(), executor);
    readonly Dictionary<string, Dictionary<object, object>> _intStringEnums = [];

    /// <summary>Returns the members of a script enumeration, which are read once and then kept.</summary>
    public Dictionary<object, object> GetEnumDictionary(string enumName)
    {
        if (!_intStringEnums.TryGetValue(enumName, out var members))
            _intStringEnums[enumName] = members = _enumProvider.Get(enumName);
        return members;
    }

    public string? GetEnumeratorName(string jsEnumName, int enumeratorValue) =>
        GetEnumDictionary(jsEnumName).GetValueOrDefault(enumeratorValue)?.ToString();

    public T GetEnumerator<T>(string jsEnumName, int enumeratorValue)
        where T : struct, Enum => Member<T>(GetEnumeratorName(jsEnumName, enumeratorValue));

    public T GetEnumerator<T>(string jsEnumName, string enumeratorName)
        where T : struct, Enum =>
        Member<T>(GetEnumDictionary(jsEnumName).ContainsKey(enumeratorName) ? enumeratorName : null);

    static T Member<T>(string? name)
        where T : struct, Enum =>
        Enum.TryParse<T>(name ?? throw new NullReferenceException(), out var member) ? member : default;
}
