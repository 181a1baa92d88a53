using System.Reflection;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Engine.Content;

/// <summary>Reads authored JSON into objects. Comments and trailing commas are allowed. A member that the type doesn't
/// have is an error, reported with file, line and the most similar right name.</summary>
public sealed class AuthoredJson(params JsonConverter[] converters)
{
    readonly JsonSerializer serializer = JsonSerializer.Create(
        new JsonSerializerSettings
        {
            MissingMemberHandling = MissingMemberHandling.Error,
            Converters = [.. converters, .. ContentConverters.All],
            ObjectCreationHandling = ObjectCreationHandling.Replace,
            ContractResolver = AuthoredContracts.Instance,
        }
    );

    public T Read<T>(ContentFolder content, string name) => Parse<T>(content.ReadText(name), content.PathOf(name));

    /// <summary>Parses a file to plain JSON for <see cref="Convert{T}"/>. Each token knows its line.</summary>
    public static JObject Tree(string text, string file)
    {
        try
        {
            using var reader = new JsonTextReader(new StringReader(text));
            return JObject.Load(
                reader,
                new JsonLoadSettings { DuplicatePropertyNameHandling = DuplicatePropertyNameHandling.Error }
            );
        }
        catch (JsonReaderException error)
        {
            throw new ContentException($"{file}({error.LineNumber},{error.LinePosition}): {error.Message}", error);
        }
    }

    public static JObject Tree(ContentFolder content, string name) =>
        Tree(content.ReadText(name), content.PathOf(name));

    public T Parse<T>(string text, string file)
    {
        using var reader = new JsonTextReader(new StringReader(text));
        return (T)Convert(reader, typeof(T), file);
    }

    /// <summary>Converts a part of a file that was parsed to plain JSON, when only the file itself says which type it
    /// is.</summary>
    public object Convert(JToken token, Type type, string file)
    {
        using var reader = new JTokenReader(token);
        return Convert(reader, type, file);
    }

    public T Convert<T>(JToken token, string file) => (T)Convert(token, typeof(T), file);

    object Convert(JsonReader reader, Type type, string file)
    {
        try
        {
            return serializer.Deserialize(reader, type) ?? throw new ContentException($"{file} is empty.");
        }
        catch (JsonReaderException error)
        {
            throw new ContentException($"{file}({error.LineNumber},{error.LinePosition}): {error.Message}", error);
        }
        catch (JsonSerializationException error)
        {
            throw new ContentException(
                $"{file}({error.LineNumber},{error.LinePosition}): {Explain(error, type)}",
                error
            );
        }
    }

    /// <summary>File and line of a token, or of what contains it, for errors found after reading.</summary>
    public static string LocationOf(string file, JToken? token)
    {
        for (; token != null; token = token.Parent)
            if (token is IJsonLineInfo info && info.HasLineInfo())
                return $"{file}({info.LineNumber},{info.LinePosition})";
        return file;
    }

    /// <summary>Turns an error of the JSON library into one that helps the author.</summary>
    static string Explain(JsonSerializationException error, Type root)
    {
        const string start = "Could not find member '";
        if (error.InnerException is ArgumentException refused)
            return refused.Message;
        if (!error.Message.StartsWith(start, StringComparison.Ordinal))
            return error.Message;
        var rest = error.Message[start.Length..];
        var name = rest[..rest.IndexOf('\'')];
        var owner = rest.Split('\'').Skip(2).FirstOrDefault();
        var members = Types(root)
            .Where(type => type.Name == owner)
            .SelectMany(type => type.GetMembers(BindingFlags.Instance | BindingFlags.Public))
            .Where(member => member is FieldInfo or PropertyInfo)
            .Select(member => member.Name);
        return $"{owner} has no '{name}'.{Nearest.Hint(name, members)}";
    }

    /// <summary>All types that an authored object of the root type can contain.</summary>
    static HashSet<Type> Types(Type root)
    {
        var seen = new HashSet<Type>();
        var pending = new Stack<Type>([root]);
        while (pending.TryPop(out var type))
        {
            if (type.IsPrimitive || type == typeof(string) || !seen.Add(type))
                continue;
            if (type.GetElementType() is { } element)
                pending.Push(element);
            foreach (var argument in type.GetGenericArguments())
                pending.Push(argument);
            if (type.Namespace?.StartsWith("System", StringComparison.Ordinal) == true)
                continue;
            foreach (var field in type.GetFields(BindingFlags.Instance | BindingFlags.Public))
                pending.Push(field.FieldType);
            foreach (var property in type.GetProperties(BindingFlags.Instance | BindingFlags.Public))
                pending.Push(property.PropertyType);
        }
        return seen;
    }
}
