using System.Collections;
using System.Reflection;
using Engine.Scenes;

namespace Engine.UI;

/// <summary>A public field or property of a behaviour that a template can set.</summary>
sealed class ViewMember
{
    readonly MemberInfo info;

    ViewMember(MemberInfo info, Type type, bool isNullable)
    {
        this.info = info;
        Type = type;
        IsList = type.IsArray || type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>);
        var item = IsList ? type.GetElementType() ?? type.GetGenericArguments()[0] : type;
        Part = item == typeof(SceneObject) || item.IsSubclassOf(typeof(SceneBehaviour)) ? item : null;
        IsNeeded = Part != null && !IsList && !isNullable;
    }

    public string Name => info.Name;
    public Type Type { get; }

    /// <summary>Set when the member holds objects of the view, or behaviours on them.</summary>
    public Type? Part { get; }
    public bool IsList { get; }
    public bool IsNeeded { get; }

    public static ViewMember[] Of(Type type)
    {
        var nulls = new NullabilityInfoContext();
        return
        [
            .. type.GetFields(BindingFlags.Instance | BindingFlags.Public).Where(field => !field.IsInitOnly)
                .Select(field => new ViewMember(field, field.FieldType, nulls.Create(field).WriteState != NullabilityState.NotNull)),
            .. type.GetProperties(BindingFlags.Instance | BindingFlags.Public)
                .Where(property => property.SetMethod is { IsPublic: true } && property.DeclaringType != typeof(SceneBehaviour))
                .Select(property => new ViewMember(property, property.PropertyType, nulls.Create(property).WriteState != NullabilityState.NotNull)),
        ];
    }

    public object? Get(SceneBehaviour behaviour) => info is FieldInfo field ? field.GetValue(behaviour) : ((PropertyInfo)info).GetMethod?.Invoke(behaviour, null);

    public void Set(SceneBehaviour behaviour, object? value)
    {
        if (info is FieldInfo field) field.SetValue(behaviour, value);
        else ((PropertyInfo)info).SetValue(behaviour, value);
    }

    public object ListOf(object[] parts)
    {
        var array = Array.CreateInstance(Part!, parts.Length);
        parts.CopyTo(array, 0);
        return Type.IsArray ? array : (IList)Activator.CreateInstance(Type, array)!;
    }

    public static object? From(SceneObject obj, Type part) => part == typeof(SceneObject) ? obj : obj.Get(part);
}
