/*
 * Builds and caches lookup tables between the names, numbers and members of enums. The generic
 * methods go through DataOf, which turns away other types and lets GetEnumData create an EnumData
 * on the first request. That object fills three tables in its constructor and derives the two
 * typed ones when they are first asked for.
 */
namespace Kestro.Utils;

/// <summary>Finds members of enums by number or name, in tables that are created once for each type. The methods return
/// null for types that aren't enums.</summary>
public sealed class EnumsCompliancer
{
    readonly Dictionary<string, EnumData> _enumsData = [];

    /// <summary>
    /// Doesn't check the type as DataOf does; a type that isn't an enum makes the constructor
    /// throw.
    /// </summary>
    public EnumData GetEnumData(Type enumType)
    {
        if (!_enumsData.TryGetValue(enumType.FullName!, out var data))
            _enumsData[enumType.FullName!] = data = new EnumData(enumType);
        return data;
    }

    public void Clear() => _enumsData.Clear();

    public IReadOnlyDictionary<int, string>? GetEnumDictionary<T>() => DataOf<T>()?.Names;

    public IReadOnlyDictionary<string, int>? GetEnumDictionaryInverted<T>() => DataOf<T>()?.Values;

    /// <summary>
    /// Builds a new list on each call, with one entry per name, so a number with two names occurs
    /// twice.
    /// </summary>
    public List<T>? GetEnumerators<T>() => DataOf<T>() is { } data ? [.. data.ByName.Values.Cast<T>()] : null;

    public IReadOnlyDictionary<int, T>? GetIntEnumeratorDictionary<T>() => DataOf<T>()?.MembersByValue<T>();

    public IReadOnlyDictionary<string, T>? GetStringEnumeratorDictionary<T>() => DataOf<T>()?.MembersByName<T>();

    public string? GetEnumeratorName<T>(int enumeratorValue) => DataOf<T>()?.Names.GetValueOrDefault(enumeratorValue);

    public int? GetEnumeratorValue<T>(string enumeratorName) =>
        DataOf<T>() is { } data && data.Values.TryGetValue(enumeratorName, out var value) ? value : null;

    /// <summary>
    /// Goes from the number to its first name and then to the member. Without a match the result is
    /// default, which for an enum is the value 0 and not null.
    /// </summary>
    public T? GetEnumerator<T>(int enumeratorValue) =>
        GetEnumeratorName<T>(enumeratorValue) is { } name ? GetEnumerator<T>(name) : default;

    public T? GetEnumerator<T>(string enumeratorName) =>
        DataOf<T>() is { } data && data.ByName.TryGetValue(enumeratorName, out var member) ? (T)member : default;

    EnumData? DataOf<T>() => typeof(T).IsEnum ? GetEnumData(typeof(T)) : null;
}

/// <summary>Tables of one enum. If several names have the same number, the first one is used.</summary>
public sealed class EnumData
{
    internal readonly Dictionary<int, string> Names = [];
    internal readonly Dictionary<string, int> Values = [];
    internal readonly Dictionary<string, object> ByName = [];
    /// <summary>
    /// Typed as object because only the methods know T; the cast holds while T is the enum that
    /// this object was built for.
    /// </summary>
    object? _membersByValue;
    object? _membersByName;

    public EnumData(Type enumType)
    {
        foreach (var name in Enum.GetNames(enumType))
        {
            var member = Enum.Parse(enumType, name);
            // Throws for numbers outside the range of int, which an enum based on long may have.
            var value = Convert.ToInt32(member);
            Names.TryAdd(value, name);
            Values.Add(name, value);
            ByName.Add(name, member);
        }
    }

    internal Dictionary<int, T> MembersByValue<T>() =>
        (Dictionary<int, T>)(
            _membersByValue ??= Names.ToDictionary(entry => entry.Key, entry => (T)ByName[entry.Value])
        );

    internal Dictionary<string, T> MembersByName<T>() =>
        (Dictionary<string, T>)(_membersByName ??= ByName.ToDictionary(entry => entry.Key, entry => (T)entry.Value));
}

public static class EnumUtils
{
    /// <summary>Parses an enum member by name, ignoring case, or by number. It never throws.</summary>
    public static bool TryParseEnum<T>(out T outParam, string? key, T defaultValue)
        where T : struct, Enum
    {
        // A number counts as parsed even if no member has it. A null key fails and gives the
        // default.
        if (Enum.TryParse(key, true, out outParam))
            return true;
        outParam = defaultValue;
        return false;
    }
}
