using Engine.Content;
using Engine.Entities;
using Newtonsoft.Json.Linq;
using Pexa.Generated;

namespace Pexa.Common;

/// <summary>Gives a world the names of the designers' enums.</summary>
public struct EnumNames : IComponent
{
    public EnumNamesBlob Blob;

    /// <summary>The authored name of a value, or "unknown_" and its number.</summary>
    public readonly FixedString64 GetName<T>(int value) => Blob?.NameOf(typeof(T), value) ?? $"unknown_{value}";
}

/// <summary>The names in content/enums.json.</summary>
public sealed class EnumNamesBlob
{
    const string File = "enums.json";

    static readonly Dictionary<string, Type> Types = typeof(IDesignerEnum).Assembly.GetTypes()
        .Where(type => type.IsValueType && type.IsAssignableTo(typeof(IDesignerEnum))).ToDictionary(type => type.Name);

    readonly Dictionary<Type, Dictionary<string, int>> values = [];
    readonly Dictionary<Type, Dictionary<int, FixedString64>> names = [];

    public static EnumNamesBlob Read(ContentFolder content) => Parse(content.ReadText(File), content.PathOf(File));

    public static EnumNamesBlob Parse(string json, string file)
    {
        var blob = new EnumNamesBlob();
        foreach (var entry in AuthoredJson.Tree(json, file).Properties())
        {
            if (!Types.TryGetValue(entry.Name, out var type))
                throw Wrong(entry, $"there is no designer enum '{entry.Name}'.{Nearest.Hint(entry.Name, Types.Keys)}");
            var (byName, byValue) = (blob.values[type] = [], blob.names[type] = []);
            foreach (var item in ((JObject)entry.Value).Properties())
            {
                var value = (int)item.Value;
                if (!byValue.TryAdd(value, item.Name)) throw Wrong(item, $"{entry.Name} {value} is already '{byValue[value]}'.");
                byName.Add(item.Name, value);
            }
        }
        return blob;

        ContentException Wrong(JToken token, string message) => new($"{AuthoredJson.Place(file, token)}: {message}");
    }

    public FixedString64? NameOf(Type type, int value) =>
        names.TryGetValue(type, out var byValue) && byValue.TryGetValue(value, out var name) ? name : (FixedString64?)null;

    public bool TryGetValue(Type type, string name, out int value)
    {
        value = 0;
        return values.TryGetValue(type, out var byName) && byName.TryGetValue(name, out value);
    }

    public IEnumerable<string> NamesOf(Type type) => values.TryGetValue(type, out var byName) ? byName.Keys : [];
}
