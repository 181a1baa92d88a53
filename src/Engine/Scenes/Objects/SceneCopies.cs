using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;

namespace Engine.Scenes;

/// <summary>Plain data that belongs to one behaviour: it is written in its view, may name parts of that and sprites, and each copy
/// of the view gets its own. Needs a constructor without parameters.</summary>
public interface IOwnedData;

/// <summary>Fills a newly made behaviour from its original. What was copied along is replaced by its copy; lists, arrays and
/// <see cref="IOwnedData"/> are no longer shared. The copy keeps what it was made with wherever sharing would be a mistake: in events,
/// in read-only fields, and in streams and disposables that its class makes for itself.</summary>
static class SceneCopies
{
    enum Way
    {
        Copy,
        Keep,
        KeepIfMade,
    }

    static readonly ConcurrentDictionary<Type, (FieldInfo field, Way way)[]> Fields = [];

    public static object Fill(object copy, object original, Dictionary<object, object> copies)
    {
        foreach (var (field, way) in Fields.GetOrAdd(original.GetType(), FieldsOf))
            if (way == Way.Copy || way == Way.KeepIfMade && field.GetValue(copy) == null)
                field.SetValue(
                    copy,
                    field.FieldType.IsValueType ? field.GetValue(original) : Own(field.GetValue(original), copies)
                );
        return copy;
    }

    static object? Own(object? value, Dictionary<object, object> copies)
    {
        if (value is null or string)
            return value;
        if (copies.TryGetValue(value, out var copy))
            return copy;
        if (value is IOwnedData)
            return Fill(Activator.CreateInstance(value.GetType())!, value, copies);
        if (!IsList(value.GetType()))
            return value;
        var own = value is Array array
            ? (IList)array.Clone()
            : (IList)Activator.CreateInstance(value.GetType(), value)!;
        if (!ItemOf(value.GetType())!.IsValueType)
            for (var i = 0; i < own.Count; i++)
                own[i] = Own(own[i], copies);
        return own;
    }

    static bool IsList(Type type) => ItemOf(type) != null;

    /// <summary>What an array or a list holds; null for other types.</summary>
    public static Type? ItemOf(Type type) =>
        type.IsSZArray ? type.GetElementType()
        : type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) ? type.GenericTypeArguments[0]
        : null;

    static (FieldInfo, Way)[] FieldsOf(Type type)
    {
        var fields = new List<FieldInfo>();
        for (var at = type; at != typeof(SceneBehaviour) && at != typeof(object); at = at.BaseType!)
            fields.AddRange(
                at.GetFields(
                    BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly
                )
            );
        return [.. fields.Select(field => (field, WayOf(field)))];
    }

    static Way WayOf(FieldInfo field)
    {
        var type = field.FieldType;
        if (type.IsAssignableTo(typeof(Delegate)))
            return Way.Keep;
        if (type.IsValueType || type == typeof(string) || IsList(type))
            return Way.Copy;
        var isAuthored =
            field.Name[0] == '<'
            && field.DeclaringType!.GetProperty(field.Name[1..field.Name.IndexOf('>')])?.SetMethod
                is { IsPublic: true };
        return
            field.IsInitOnly && !isAuthored
            || type.IsAssignableTo(typeof(IDisposable))
            || type.GetInterfaces().Append(type).Any(IsStream)
            ? Way.KeepIfMade
            : Way.Copy;

        static bool IsStream(Type face) =>
            face.IsGenericType && face.GetGenericTypeDefinition() == typeof(IObservable<>);
    }
}
