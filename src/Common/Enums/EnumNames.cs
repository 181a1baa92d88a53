/*
 * Loads the names and numbers of the designer enums and answers lookups in both directions. Read
 * parses enums.json first and then adds the numbers from item files; both go through Add, which
 * rejects duplicates. After loading, systems get names through EnumNames, and
 * DesignerEnumConverter turns names into numbers with TryGetValue.
 */
using Newtonsoft.Json.Linq;

namespace Pexa.Common;

/// <summary>Component that gives systems the names of the designer enums' values.</summary>
public struct EnumNames : IComponent
{
    public EnumNamesBlob Blob;

    /// <summary>Returns the authored name of a value, or "unknown_" with its number.</summary>
    public readonly FixedString64 GetName<T>(int value) => Blob?.NameOf(typeof(T), value) ?? $"unknown_{value}";
}

/// <summary>The names of the designer enums' values, from content/enums.json.</summary>
public sealed class EnumNamesBlob
{
    const string File = "enums.json";

    /// <summary>
    /// Keyed by the bare type name, which a top-level property in enums.json must match exactly,
    /// including case.
    /// </summary>
    static readonly Dictionary<string, Type> Types = typeof(IDesignerEnum)
        .Assembly.GetTypes()
        .Where(type => type.IsValueType && type.IsAssignableTo(typeof(IDesignerEnum)))
        .ToDictionary(type => type.Name);

    readonly Dictionary<Type, Dictionary<string, int>> _values = [];
    readonly Dictionary<Type, Dictionary<int, FixedString64>> _names = [];

    /// <summary>Reads all names. An item's file may define the number for the item's name.</summary>
    public static EnumNamesBlob Read(ContentFolder content)
    {
        // Must come before the items: parsing creates the tables for ItemType, and Add throws for
        // a type without tables. So enums.json has to list ItemType as soon as an item defines a
        // number.
        var blob = Parse(content.ReadText(File), content.PathOf(File));
        foreach (var file in content.Names("items", "*.json"))
            if (
                AuthoredJson.Tree(content, $"items/{file}").GetValue("Number", StringComparison.OrdinalIgnoreCase) is
                { } number
            )
                blob.Add(
                    typeof(ItemType),
                    Path.GetFileNameWithoutExtension(file),
                    (int)number,
                    AuthoredJson.LocationOf(content.PathOf($"items/{file}"), number)
                );
        return blob;
    }

    public static EnumNamesBlob Parse(string json, string file)
    {
        var blob = new EnumNamesBlob();
        foreach (var entry in AuthoredJson.Tree(json, file).Properties())
        {
            if (!Types.TryGetValue(entry.Name, out var type))
                throw Wrong(entry, $"there is no designer enum '{entry.Name}'.{Nearest.Hint(entry.Name, Types.Keys)}");
            blob._values[type] = [];
            blob._names[type] = [];
            foreach (var item in ((JObject)entry.Value).Properties())
                blob.Add(type, item.Name, (int)item.Value, AuthoredJson.LocationOf(file, item));
        }
        return blob;

        ContentException Wrong(JToken token, string message) =>
            new($"{AuthoredJson.LocationOf(file, token)}: {message}");
    }

    /// <summary>
    /// Registers one pair in both tables. Within a type, neither a number nor a name may repeat, so
    /// each lookup has one answer. With 0, 1 and 5 in use, another 5 is refused and 6 is suggested,
    /// because the hint is the maximum plus 1 and ignores gaps.
    /// </summary>
    void Add(Type type, string name, int value, string location)
    {
        var byValue = _names[type];
        if (!byValue.TryAdd(value, name))
            throw new ContentException(
                $"{location}: {type.Name} {value} is already '{byValue[value]}'. The next free number is {byValue.Keys.Max() + 1}."
            );
        if (!_values[type].TryAdd(name, value))
            throw new ContentException($"{location}: '{name}' has the number {_values[type][name]} already.");
    }

    /// <summary>
    /// Null means that the type or the number is unknown; GetName then falls back to its "unknown_"
    /// text.
    /// </summary>
    public FixedString64? NameOf(Type type, int value) =>
        _names.TryGetValue(type, out var byValue) && byValue.TryGetValue(value, out var name)
            ? name
            : (FixedString64?)null;

    public bool TryGetValue(Type type, string name, out int value)
    {
        // Needed because the second lookup, which would set the value, is skipped for an unknown
        // type.
        value = 0;
        return _values.TryGetValue(type, out var byName) && byName.TryGetValue(name, out value);
    }

    public IEnumerable<string> NamesOf(Type type) => _values.TryGetValue(type, out var byName) ? byName.Keys : [];
}
