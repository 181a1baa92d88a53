using System.Collections;
using System.Reflection;

namespace Engine.Scenes;

/// <summary>Gives the fields of a copied behaviour their own values: what was copied along is replaced by its copy, lists and
/// arrays are no longer shared, and nobody listens to the copy's events yet.</summary>
static class SceneCopies
{
    static readonly Dictionary<Type, FieldInfo[]> Fields = [];

    public static void Repoint(SceneBehaviour behaviour, Dictionary<object, object> copies)
    {
        foreach (var field in FieldsOf(behaviour.GetType()))
            if (field.GetValue(behaviour) is { } value) field.SetValue(behaviour, Own(value, copies));
        behaviour.OnCopied();
    }

    static object? Own(object value, Dictionary<object, object> copies)
    {
        if (copies.TryGetValue(value, out var copy)) return copy;
        if (value is Delegate) return null;
        var isList = value.GetType() is { IsGenericType: true } type && type.GetGenericTypeDefinition() == typeof(List<>);
        if (value is not Array && !isList) return value;
        var own = value is Array array ? (IList)array.Clone() : (IList)Activator.CreateInstance(value.GetType(), value)!;
        for (var i = 0; i < own.Count; i++)
            if (own[i] is { } item && copies.TryGetValue(item, out var other)) own[i] = other;
        return own;
    }

    static FieldInfo[] FieldsOf(Type type)
    {
        if (Fields.TryGetValue(type, out var known)) return known;
        var fields = new List<FieldInfo>();
        for (var at = type; at != typeof(SceneBehaviour); at = at.BaseType!)
            fields.AddRange(at.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
                .Where(field => !field.FieldType.IsValueType && field.FieldType != typeof(string)));
        return Fields[type] = [.. fields];
    }
}
