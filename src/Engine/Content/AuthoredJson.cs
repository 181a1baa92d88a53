using System.Reflection;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Engine.Content;

/// <summary>Reads authored JSON into objects. Comments and trailing commas are welcome; a member that the type does not
/// have is an error with file, line and the nearest right name.</summary>
public sealed class AuthoredJson(params JsonConverter[] converters)
{
    readonly JsonSerializerSettings settings = new()
    {
        MissingMemberHandling = MissingMemberHandling.Error,
        Converters = [.. converters],
        ObjectCreationHandling = ObjectCreationHandling.Replace,
    };

    public T Read<T>(ContentFolder content, string name) => Parse<T>(content.ReadText(name), content.PathOf(name));

    public T Parse<T>(string text, string file)
    {
        try
        {
            return JsonConvert.DeserializeObject<T>(text, settings) ?? throw new ContentException($"{file} is empty.");
        }
        catch (JsonReaderException error)
        {
            throw new ContentException($"{file}({error.LineNumber},{error.LinePosition}): {error.Message}", error);
        }
        catch (JsonSerializationException error)
        {
            throw new ContentException($"{file}({error.LineNumber},{error.LinePosition}): {Explain<T>(error)}", error);
        }
    }

    /// <summary>Line of a token, for checks made after reading.</summary>
    public static string Place(string file, JToken token) =>
        token is IJsonLineInfo info && info.HasLineInfo() ? $"{file}({info.LineNumber},{info.LinePosition})" : file;

    static string Explain<T>(JsonSerializationException error)
    {
        const string start = "Could not find member '";
        if (!error.Message.StartsWith(start, StringComparison.Ordinal)) return error.Message;
        var rest = error.Message[start.Length..];
        var name = rest[..rest.IndexOf('\'')];
        var owner = rest.Split('\'').Skip(2).FirstOrDefault();
        var members = Types(typeof(T)).Where(type => type.Name == owner).SelectMany(type => type.GetMembers(BindingFlags.Instance | BindingFlags.Public))
            .Where(member => member is FieldInfo or PropertyInfo).Select(member => member.Name);
        return $"{owner} has no '{name}'.{Nearest.Hint(name, members)}";
    }

    static HashSet<Type> Types(Type root)
    {
        var seen = new HashSet<Type>();
        var open = new Stack<Type>([root]);
        while (open.TryPop(out var type))
        {
            if (type.IsPrimitive || type == typeof(string) || !seen.Add(type)) continue;
            if (type.GetElementType() is { } element) open.Push(element);
            foreach (var argument in type.GetGenericArguments()) open.Push(argument);
            if (type.Namespace?.StartsWith("System", StringComparison.Ordinal) == true) continue;
            foreach (var field in type.GetFields(BindingFlags.Instance | BindingFlags.Public)) open.Push(field.FieldType);
            foreach (var property in type.GetProperties(BindingFlags.Instance | BindingFlags.Public)) open.Push(property.PropertyType);
        }
        return seen;
    }
}
