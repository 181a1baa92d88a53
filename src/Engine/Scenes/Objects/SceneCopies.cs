using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;

namespace Engine.Scenes;

/// <summary>Marks plain data that belongs to a single behaviour. A view file contains it, and may refer to sprites and
/// parts of the view in it. Each copy of the view gets its own. It needs a constructor without parameters.</summary>
public interface IOwnedData;

/// <summary>Copies the fields of a behaviour to a new one. References to objects that were copied too are replaced by
/// references to their copies. Lists, arrays and <see cref="IOwnedData"/> are copied as well. Some fields of the new
/// behaviour keep their own values, because sharing would be a mistake: events, read-only fields, and the streams and
/// disposables that the class creates itself.</summary>
static class SceneCopies
{
    enum CopyMode
    {
        Copy,
        Keep,

        /// <summary>Keeps the new behaviour's value, unless that is null.</summary>
        KeepIfMade,
    }

    static readonly ConcurrentDictionary<Type, (FieldInfo field, CopyMode mode)[]> Fields = [];

    public static object Fill(object copy, object original, Dictionary<object, object> copies)
    {
        foreach (var (field, mode) in Fields.GetOrAdd(original.GetType(), FieldsOf))
            if (mode == CopyMode.Copy || mode == CopyMode.KeepIfMade && field.GetValue(copy) == null)
                field.SetValue(
                    copy,
                    field.FieldType.IsValueType ? field.GetValue(original) : CopyOf(field.GetValue(original), copies)
                );
        return copy;
    }

    static object? CopyOf(object? value, Dictionary<object, object> copies)
    {
        if (value is null or string)
            return value;
        if (copies.TryGetValue(value, out var copy))
            return copy;
        if (value is IOwnedData)
            return Fill(Activator.CreateInstance(value.GetType())!, value, copies);
        if (!IsList(value.GetType()))
            return value;
        var list = value is Array array
            ? (IList)array.Clone()
            : (IList)Activator.CreateInstance(value.GetType(), value)!;
        if (!ItemOf(value.GetType())!.IsValueType)
            for (var i = 0; i < list.Count; i++)
                list[i] = CopyOf(list[i], copies);
        return list;
    }

    static bool IsList(Type type) => ItemOf(type) != null;

    /// <summary>The type of the items of an array or list; null for other types.</summary>
    public static Type? ItemOf(Type type) =>
        type.IsSZArray ? type.GetElementType()
        : type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) ? type.GenericTypeArguments[0]
        : null;

    static (FieldInfo, CopyMode)[] FieldsOf(Type type)
    {
        var fields = new List<FieldInfo>();
        for (
            var current = type;
            current != typeof(SceneBehaviour) && current != typeof(object);
            current = current.BaseType!
        )
            fields.AddRange(
                current.GetFields(
                    BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly
                )
            );
        return [.. fields.Select(field => (field, ModeOf(field)))];
    }

    static CopyMode ModeOf(FieldInfo field)
    {
        var type = field.FieldType;
        if (type.IsAssignableTo(typeof(Delegate)))
            return CopyMode.Keep;
        if (type.IsValueType || type == typeof(string) || IsList(type))
            return CopyMode.Copy;
        var isAuthored =
            field.Name[0] == '<'
            && field.DeclaringType!.GetProperty(field.Name[1..field.Name.IndexOf('>')])?.SetMethod
                is { IsPublic: true };
        return
            field.IsInitOnly && !isAuthored
            || type.IsAssignableTo(typeof(IDisposable))
            || type.GetInterfaces().Append(type).Any(IsStream)
            ? CopyMode.KeepIfMade
            : CopyMode.Copy;

        static bool IsStream(Type candidate) =>
            candidate.IsGenericType && candidate.GetGenericTypeDefinition() == typeof(IObservable<>);
    }
}
